using Engine;
using Oskel.Events;
using Vantor;
using Vantor.Events;
using Vantor.UI;

namespace UI.Items
{
    /// <summary>Lets a layout bind the details of a cell's item to a button.</summary>
    public class DispatchItemInfoRequest : Component
    {
        public ItemCell? itemCell;

        public void TriggerItemInfo()
        {
            if (itemCell?.runtimeItemData is { } item)
                EventManager.Instance.DispatchEvent(new TriggerItemInfoRequest(item));
        }
    }
}

namespace Vantor
{
    /// <summary>Shows the details of items that the store offers.</summary>
    public class StoreItemViewHandler : Component
    {
        public ItemFullView? itemInfoView;

        bool listeningItemInfoRequest;

        protected override void OnEnabled() => EventManager.Instance.AddListener<TriggerChangePage>(OnChangePage);

        protected override void OnDisabled()
        {
            EventManager.InstanceOrNone?.RemoveListener<TriggerChangePage>(OnChangePage);
            Listen(false);
        }

        void OnChangePage(TriggerChangePage change)
        {
            if (change.pageState is "IN_GAME_STORE" or "OFFER_POPUP")
                Listen(true);
            else if (change.pageState == "IN_MAIN_MENU")
                Listen(false);
        }

        void Listen(bool listens)
        {
            if (listens == listeningItemInfoRequest)
                return;
            listeningItemInfoRequest = listens;
            if (listens)
                EventManager.Instance.AddListener<TriggerItemInfoRequest>(OnRequest);
            else
                EventManager.InstanceOrNone?.RemoveListener<TriggerItemInfoRequest>(OnRequest);
        }

        void OnRequest(TriggerItemInfoRequest request)
        {
            if (request.runtimeItemData is null)
                return;
            itemInfoView = itemInfoView.OrNone() ?? World.Ui.Canvases.Select(static canvas => canvas.Object.GetInBranch<ItemFullView>(withInactive: true)).FirstOrDefault(static view => view is not null);
            itemInfoView?.FillView(request.runtimeItemData, onClose: request.onCloseCallback);
        }
    }
}
