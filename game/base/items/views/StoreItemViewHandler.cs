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
        var opensStore = change.pageState is StorePageNames.Store or StorePageNames.Offer;
        var returnsToCity = change.pageState == CityPages.Main;

        if (returnsToCity)
            requestListeners.RemoveAll();
        if (opensStore)
        {
            // the store can open several times, but each request must be answered only once
            requestListeners.RemoveAll();
            requestListeners.Add<TriggerItemInfoRequest>(OnItemInfoRequested);
        }
    }

    void OnItemInfoRequested(TriggerItemInfoRequest request)
    {
        if (request.runtimeItemData is null)
            return;

        itemInfoView = itemInfoView.NullIfDestroyed() ?? FindItemView();
        itemInfoView?.FillView(request.runtimeItemData, onClose: request.onCloseCallback);
    }

    /// <summary>Returns a view for item details that another page has created, or null.</summary>
    ItemFullView? FindItemView()
    {
        foreach (var canvas in World.Ui.Canvases)
            if (canvas.Object.GetInBranch<ItemFullView>(withInactive: true) is { } view)
                return view;

        return null;
    }
}
