namespace Vantor;

/// <summary>Page that shows what a pin of the map offers. Each type of pin has its own view, which is built when it is first needed.</summary>
public partial class GameplayInfoPopup : Component
{
    readonly Dictionary<Func<SceneObject, BasePreAuctionView>, BasePreAuctionView> views = [];

    /// <summary>Shows a single item of the open view in detail.</summary>
    public ItemFullView itemInfoView = null!;

    /// <summary>Button that offers a scout search for the items of this pin.</summary>
    public ScoutButtonController scoutButtonController = null!;

    /// <summary>Parent object of the views.</summary>
    public SceneObject content = null!;

    GameplayPinData? currentPinData;
    BasePreAuctionView? openView;

    static PlayerMapLocalGameplayPinsData Map => DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;

    public MapPinType selectedPinType { get; private set; } = MapPinType.NONE;

    public void OnEnter()
    {
        if (Map.selectedPin is not { } pin)
        {
            Send(new TriggerChangePage(MapPages.Map));
            return;
        }
        pin.HighlightPin();
        currentPinData = pin.gameplayPinData;
        selectedPinType = currentPinData.mapPinType;
        Map.SetItemFullView(itemInfoView);
        scoutButtonController.Object.SetActive(true);
        openView = GetAuctionPreAuctionView(selectedPinType);
        openView.Initialize(this);
        openView.Fill();
    }

    public void OnClose()
    {
        // this button belongs to no view and would stay visible over the city
        scoutButtonController.Object.SetActive(false);
        openView?.OnClose();
        openView = null;
    }

    /// <summary>Returns the view for a pin type. All pins of the main trail use the same view, whatever their type.</summary>
    public BasePreAuctionView GetAuctionPreAuctionView(MapPinType pinType) =>
        Get(currentPinData?.IsMainTrail() == true ? MainTrailView : Builders.GetValueOrDefault(pinType, GenericView));

    BasePreAuctionView Get(Func<SceneObject, BasePreAuctionView> build)
    {
        if (views.TryGetValue(build, out var view))
            return view;
        using var _ = World.BeginBuild();
        return views[build] = build(content);
    }

    /// <summary>Builds the views that haven't been opened yet, for tests and measurements.</summary>
    public void BuildAll()
    {
        foreach (var build in Builders.Values.Append(MainTrailView).Append(GenericView))
            Get(build);
    }
}
