namespace Vantor;

/// <summary>Shows the details of items that are on offer in the store.</summary>
public class StoreItemViewHandler : Component
{
    public ItemFullView? itemInfoView;

    readonly Listeners pageListeners = new(), requestListeners = new();

    protected override void OnEnabled() => pageListeners.Add<TriggerChangePage>(OnChangePage);

    protected override void OnDisabled()
    {
        pageListeners.RemoveAll();
        requestListeners.RemoveAll();
    }

    /// <summary>Starts to answer requests for item details when the store opens. Stops when the player returns to the city's main page.</summary>
    void OnChangePage(TriggerChangePage change)
    {
        if (change.pageState is StorePageNames.Store or StorePageNames.Offer or CityPages.Main)
            requestListeners.RemoveAll();
        if (change.pageState is StorePageNames.Store or StorePageNames.Offer)
            requestListeners.Add<TriggerItemInfoRequest>(OnItemInfoRequested);
    }

    void OnItemInfoRequested(TriggerItemInfoRequest request)
    {
        if (request.runtimeItemData is null)
            return;

        itemInfoView = itemInfoView.NullIfDestroyed() ?? World.Ui.Canvases.Select(static canvas => canvas.Object.GetInBranch<ItemFullView>(withInactive: true))
            .FirstOrDefault(static view => view is not null);
        itemInfoView?.FillView(request.runtimeItemData, onClose: request.onCloseCallback);
    }
}
