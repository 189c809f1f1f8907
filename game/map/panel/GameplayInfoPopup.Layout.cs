namespace Vantor;

partial class GameplayInfoPopup
{
    static readonly Func<SceneObject, BasePreAuctionView> mainTrailViewBuilder = StoragePreAuctionView.BuildForMainTrail,
        genericViewBuilder = GenericPreAuctionView.Build;

    static readonly Dictionary<MapPinType, Func<SceneObject, BasePreAuctionView>> viewBuilders = new()
    {
        [MapPinType.STORAGE] = StoragePreAuctionView.Build,
        [MapPinType.COLLECTION] = CollectionPreAuctionView.Build,
        [MapPinType.SPECIAL] = CollectionPreAuctionView.Build,
        [MapPinType.SEASON] = CollectionPreAuctionView.Build,
        [MapPinType.CATEGORY] = CategoryPreAuctionView.Build,
        [MapPinType.BIG_FIVE] = Big5PreAuctionView.Build,
        [MapPinType.BIG_FIVE_COLLECTION] = Big5CollectionPreAuctionView.Build,
        [MapPinType.ALL_BIG_FIVES] = AllBig5PreAuctionView.Build,
        [MapPinType.ALL_COLLECTIONS] = AllCollectionsPreAuctionView.Build,
    };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("gameplay info").FillParent();
        var outsideArea = BuildOutsideArea(canvas);
        var popup = root.Add<GameplayInfoPopup>(created => created.BuildContent(root));
        OutsideTapCloser.AddTo(outsideArea, () => popup.openView?.Close());

        // the area outside the panel is only active while the page is open
        outsideArea.SetActive(false);
        return root.Add<UIPage>(page =>
        {
            page.onEnterPage.Add(() => outsideArea.SetActive(true));
            page.onEnterPage.Add(popup.OnEnter);
            page.onExitPage.Add(popup.OnClose);
            page.onExitPage.Add(() => outsideArea.SetActive(false));
        });
    }

    void BuildContent(SceneObject root)
    {
        // each type of map pin has a view of its own, which is created in this container
        viewContainer = root.AddChild("views").FillParent();

        // the button for scouts is at the right of the panel
        scoutButtonController = ScoutButtonController.Build(root);
        scoutButtonController.PinAt(Anchor.BottomLeft, size: ScoutButtonController.ButtonSize,
            offset: new(BasePreAuctionView.PanelWidth + 2 * Theme.SpacingL, Theme.SpacingL));

        itemInfoView = ItemFullView.Build(root);
    }

    /// <summary>
    /// Builds an invisible area behind all other objects on the canvas. A tap beside the panel hits this area and closes the panel. The balances in the top bar
    /// are in front of this area and still accept taps.
    /// </summary>
    static SceneObject BuildOutsideArea(SceneObject canvas)
    {
        var area = canvas.AddChild("land beside the panel").FillParent();
        area.SetAsFirstSibling();
        area.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return area;
    }
}
