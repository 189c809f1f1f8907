namespace Vantor;

partial class GameplayInfoPopup
{
    static readonly Func<SceneObject, BasePreAuctionView> MainTrailView = StoragePreAuctionView.BuildMainTrail, GenericView = GenericPreAuctionView.Build;

    static readonly Dictionary<MapPinType, Func<SceneObject, BasePreAuctionView>> Builders = new()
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
        var home = canvas.Child("gameplay info").FillParent();
        // a tap on the map beside the panel closes the panel; the balances lie above this area and still accept taps
        var ground = canvas.Child("land beside the panel").FillParent();
        ground.SetAsFirstSibling();
        ground.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var popup = home.Add<GameplayInfoPopup>(popup =>
        {
            popup.content = home.Child("views").FillParent();
            popup.scoutButtonController = ScoutButtonController.Build(home);
            popup.scoutButtonController.Object.PinAt(Vector2.Zero, ScoutButtonController.Size,
                new(BasePreAuctionView.Width + 2 * Theme.SpacingL, Theme.SpacingL));
            popup.itemInfoView = ItemFullView.Build(home);
        });
        OutsideTapCloser.AddTo(ground, () => popup.openView?.Close());
        ground.SetActive(false);
        return home.Add<UIPage>(page =>
        {
            page.onEnterPage.Add(() => ground.SetActive(true));
            page.onEnterPage.Add(popup.OnEnter);
            page.onExitPage.Add(popup.OnClose);
            page.onExitPage.Add(() => ground.SetActive(false));
        });
    }
}
