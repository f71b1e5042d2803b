#pragma once

#include <algorithm>
#include <functional>

#include "game/api/ConsumeCalls.h"

// A list that the server sends a page at a time, the next one whenever the player comes to its end:
//
//   _pages.Begin(Disposable(), [this](int page) { return Api::FinanceCalls::Statement(_period, page); },
//                [this](const Statement& reply) { Append(reply.lines); });
class ServerPages {
 public:
  // Asks for the first page, in place of what is on its way. A reply's `paging` tells how many there are.
  template <class Call, class Show>
  void Begin(Lifetime& lifetime, Call call, Show show, ErrorHandler onError = {}) {
    _page = _pageCount = 0;
    _request = [=, this, &lifetime](int page) {
      _running.End();
      const auto onReply = [this, page, show](const auto& reply) {
        _page = page;
        _pageCount = reply.paging.pageCount;
        show(reply);
      };
      _running = call(page) | SubscribeWithDefaultErrorAndRetryPopup(lifetime, onReply, onError);
    };
    _request(1);
  }
  void LoadNext() {
    if (!_running && HasNext()) _request(_page + 1);
  }
  // The last one that came, as it is now.
  void Reload() { _request(std::max(_page, 1)); }

  int Page() const { return _page; }  // the last one that came, counted from 1
  bool HasNext() const { return _page < _pageCount; }

 private:
  std::function<void(int page)> _request;
  Subscription _running;
  int _page = 0;
  int _pageCount = 0;
};
