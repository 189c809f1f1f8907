namespace Vantor;

/// <summary>The page that shows what a pin on the map offers. Each type of pin has its own panel, which is built when it is first needed.</summary>
public partial class GameplayInfoPopup : Component
{
    /// <summary>The panels that have been built, by the methods that built them.</summary>
    readonly Dictionary<Func<SceneObject, BasePreAuctionView>, BasePreAuctionView> builtViews = [];

    /// <summary>Shows one of the map pin's items in detail.</summary>
    public ItemFullView itemInfoView = null!;

    /// <summary>Button that offers a search by the scout for the items of this map pin.</summary>
    public ScoutButtonController scoutButtonController = null!;

    /// <summary>The parent object of all panels.</summary>
    public SceneObject viewContainer = null!;

    GameplayPinData? currentPinData;
    BasePreAuctionView? openView;

    public MapPinType selectedPinType { get; private set; } = MapPinType.NONE;

    /// <summary>Shows the panel of the selected map pin. Returns to the map if no pin is selected.</summary>
    public void OnEnter()
    {
        var pin = GameData.MapPins.selectedPin;
        if (pin is null)
        {
            Send(new TriggerChangePage(MapPageNames.Map));
            return;
        }

        pin.ShowAsSelected();
        currentPinData = pin.gameplayPinData;
        selectedPinType = currentPinData.mapPinType;

        // a tap on one of the panel's items opens this view
        GameData.MapPins.SetItemFullView(itemInfoView);
        scoutButtonController.Object.SetActive(true);

        openView = GetPanel(selectedPinType);
        openView.Initialize(this);
        openView.Fill();
    }

    public void OnClose()
    {
        // hides the scout's button separately, because it belongs to no panel and would stay visible over the city
        scoutButtonController.Object.SetActive(false);
        openView?.OnClose();
        openView = null;
    }

    BasePreAuctionView GetPanel(MapPinType pinType) => GetAuctionPreAuctionView(pinType);

    /// <summary>Returns the panel for a type of pin. All pins of the main trail use the same panel, whatever their type is.</summary>
    public BasePreAuctionView GetAuctionPreAuctionView(MapPinType pinType)
    {
        var isMainTrail = currentPinData?.IsMainTrail() == true;
        var viewBuilder = isMainTrail ? mainTrailViewBuilder : viewBuilders.GetValueOrDefault(pinType, genericViewBuilder);
        return GetOrBuildView(viewBuilder);
    }

    BasePreAuctionView GetOrBuildView(Func<SceneObject, BasePreAuctionView> buildView)
    {
        if (builtViews.TryGetValue(buildView, out var existingView))
            return existingView;

        // the components of the view begin to work when this method ends
        using var _ = World.DelayComponentCreation();
        var newView = buildView(viewContainer);
        builtViews.Add(buildView, newView);
        return newView;
    }
}
