namespace Vantor;

/// <summary>The page that tells what a pin of the map offers. Each kind of pin has a view of its own, which is built when it is first needed.</summary>
public partial class GameplayInfoPopup : Component
{
    readonly Dictionary<Func<SceneObject, BasePreAuctionView>, BasePreAuctionView> views = [];

    /// <summary>Shows an item of a view by itself.</summary>
    public ItemFullView itemInfoView = null!;

    /// <summary>Offers a search for what is sold there.</summary>
    public ScoutButtonController scoutButtonController = null!;

    /// <summary>Takes the views.</summary>
    public SceneObject content = null!;

    GameplayPinData? currentPinData;
    BasePreAuctionView? openView;

    static PlayerMapLocalGameplayPinsData Map => Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;

    public MapPinType selectedPinType { get; private set; } = MapPinType.NONE;

    public void OnEnter()
    {
        if (Map.selectedPin is not { } pin)
        {
            Send(new TriggerChangePage(MapPages.Map));
            return;
        }
        pin.TakeStage();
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
        // her button belongs to no view, and would stay over the town
        scoutButtonController.Object.SetActive(false);
        openView?.OnClose();
        openView = null;
    }

    /// <summary>A stop of the trail looks like one, whatever is sold there.</summary>
    public BasePreAuctionView GetAuctionPreAuctionView(MapPinType pinType) => Get(currentPinData?.IsMainTrail() == true ? MainTrailView : Builders.GetValueOrDefault(pinType, GenericView));

    BasePreAuctionView Get(Func<SceneObject, BasePreAuctionView> build)
    {
        if (views.TryGetValue(build, out var view))
            return view;
        using var _ = World.Build();
        return views[build] = build(content);
    }

    /// <summary>Builds what nobody has opened yet, to check or measure it.</summary>
    public void BuildAll()
    {
        foreach (var build in Builders.Values.Append(MainTrailView).Append(GenericView))
            Get(build);
    }
}
