namespace Vantor;

/// <summary>Panel of the map pin whose auctions contain items of many collections. Each tab shows the auction for collections of one rarity.</summary>
public partial class AllCollectionsPreAuctionView : BasePreAuctionView
{
    const int ColumnCount = 1;

    static readonly string[] tabList = ["common_collections", "rare_collections", "epic_collections", "legendary_collections"];
    static readonly Rarity[] tabRarity = [Rarity.COMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY];

    public CollectionScrollView scrollView = null!;
    public TabGroup tabGroup = null!;

    string currentTab = tabList[0];
    bool isFilling;

    static int GetAuctionOrder(string tab) => Array.IndexOf(tabList, tab) + 1;

    bool CanPlayAuction(int order) => GameData.MapPins.CanShowAndPlay(selectedPin, order.ToString(CultureInfo.InvariantCulture));

    int LastPlayableOrder => Enumerable.Range(1, tabList.Length).LastOrDefault(CanPlayAuction);

    /// <summary>
    /// Number of the auction that the panel shows first. This is the requested auction if the player can enter it, otherwise the unlocked auction with the
    /// rarest items. If all auctions are locked, it is 1.
    /// </summary>
    int InitialAuctionOrder =>
        selectedPinData.auctionsData.Find(static offer => offer.auctionId == GameData.MapPins.requestedAuctionId) is { order: var requested }
        && CanPlayAuction(requested) ? requested
        : Math.Max(1, LastPlayableOrder);

    public override void Fill()
    {
        base.Fill();
        ConfigureTabs();
        FillCollectionCards();
    }

    protected override SettingsAuctionData? GetDefaultAuction() => selectedPinData.GetAuctionByOrder(InitialAuctionOrder).Auction?.auction;

    protected override string GetPinTitle() => GetText("pre_auction_title_no_level");

    void ConfigureTabs()
    {
        isFilling = true;
        for (var order = 1; order <= tabList.Length; order++)
            tabGroup.GetTab(tabList[order - 1])!.SetTabState(CanPlayAuction(order) ? Tab.TabState.DESELECTED : Tab.TabState.LOCKED, force: true);
        currentTab = tabList[InitialAuctionOrder - 1];
        if (LastPlayableOrder > 0)
            tabGroup.SetSelectedTab(tabGroup.GetTab(currentTab)!, forceRefresh: true);
        isFilling = false;
    }

    void FillCollectionCards()
    {
        var rarity = tabRarity[Array.IndexOf(tabList, currentTab)];
        var collections = GameData.Collections;
        scrollView.UpdateData([.. GameData.CollectionSettings.collections
            .Where(one => one.collectionType == CollectionType.NORMAL && string.IsNullOrEmpty(one.collectionSubType) && one.rarity == rarity)
            .Select(one => new CollectionItemData(one, collections.GetCollectionSaveByCollectionId(one.collectionId), null, one.collectionOrder))
            .OrderBy(static cell => cell.GetSortScore())]);
    }

    public void ChangeTab(Tab tab)
    {
        if (isFilling || tab.id == currentTab)
            return;

        currentTab = tab.id;
        if (selectedPinData.GetAuctionByOrder(GetAuctionOrder(currentTab)).Auction?.auction is { } auction)
            SelectAuction(auction);
        RefreshInfo();
        FillCollectionCards();
    }

    public static BasePreAuctionView Build(SceneObject parent) => BuildPanel<AllCollectionsPreAuctionView>(parent, static (body, view) =>
    {
        view.tabGroup = body.AddTabs(
            [.. tabList.Select(static (id, index) => (id, HelperCore.GetLocalizedRarity(tabRarity[index], firstLetterUppercase: true)))]);
        view.tabGroup.onAwake = false;
        view.tabGroup.onSelectTabChange.Add(view.ChangeTab);
        view.scrollView = body.AddCellList<CollectionScrollView>(CellCollectionView.NormalCellSize.Y * 1.6f, static grid =>
        {
            grid.cellPrefab = CellCollectionView.NormalCellTemplate;
            grid.startAxisCellCount = ColumnCount;
            grid.cellSize = CellCollectionView.NormalCellSize;
        });
        var message = TemporaryMessage.Build(view.scrollView.Object, new(0.5f, 1), CellCollectionView.NormalCellSize.X, -Theme.SpacingXS);
        view.tabGroup.onLockedTabSelected.Add(_ => message.Show(StringTables.Get(TextTables.Common, "pin_requirement_collection")));
        view.tabGroup.onSelectTabChange.Add(_ => message.transition.DoTween(false));
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
    });
}
