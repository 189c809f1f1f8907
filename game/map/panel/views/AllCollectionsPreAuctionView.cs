namespace Vantor;

/// <summary>Panel of the map pin whose auctions contain items of many collections. Each tab shows the auction for collections of one rarity.</summary>
public partial class AllCollectionsPreAuctionView : BasePreAuctionView
{
    const int ColumnCount = 1;

    /// <summary>The IDs of the tabs, in the order of their auctions.</summary>
    static readonly string[] tabList = ["common_collections", "rare_collections", "epic_collections", "legendary_collections"];

    /// <summary>The rarity of the collections in each tab.</summary>
    static readonly Rarity[] tabRarity = [Rarity.COMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY];

    public CollectionScrollView scrollView = null!;
    public TabGroup tabGroup = null!;

    string currentTab = tabList[0];

    /// <summary>True while this class selects a tab itself, so that <see cref="ChangeTab"/> does nothing.</summary>
    bool isMarkingTab;

    /// <summary>Returns the number of the auction that a tab shows, starting at 1.</summary>
    static int GetAuctionOrder(string tab) => Array.IndexOf(tabList, tab) + 1;

    bool CanPlayAuction(int order) => GameData.MapPins.CanShowAndPlay(selectedPin, order.ToString(CultureInfo.InvariantCulture));

    /// <summary>Number of the last auction that the player can enter, or 0 if all are locked.</summary>
    int LastPlayableOrder => Enumerable.Range(1, tabList.Length).LastOrDefault(CanPlayAuction);

    /// <summary>
    /// Number of the auction that the panel shows first. This is the requested auction if the player can enter it, otherwise the unlocked auction with the
    /// rarest items. If all auctions are locked, it is 1.
    /// </summary>
    int InitialAuctionOrder
    {
        get
        {
            var requestedOffer = selectedPinData.auctionsData.Find(static offer => offer.auctionId == GameData.MapPins.requestedAuctionId);
            if (requestedOffer is not null && CanPlayAuction(requestedOffer.order))
                return requestedOffer.order;

            return Math.Max(1, LastPlayableOrder);
        }
    }

    public override void Fill()
    {
        base.Fill();
        ConfigureTabs();
        FillCollectionCards();
    }

    protected override SettingsAuctionData? GetDefaultAuction() => selectedPinData.FindAuction(InitialAuctionOrder);

    protected override string GetPinTitle() => GetText("pre_auction_title_no_level");

    /// <summary>Locks the tabs whose auctions the player can't enter yet, and chooses the tab whose content is shown first.</summary>
    void ConfigureTabs()
    {
        LockTabs();

        // the auctions are counted from 1, the tabs from 0
        var initialAuction = InitialAuctionOrder;
        currentTab = tabList[initialAuction - 1];

        // if all tabs are locked, the content of the first one is shown, but no tab is marked
        if (CanPlayAuction(initialAuction))
            MarkTabAsSelected(currentTab);
    }

    /// <summary>Marks a tab as selected. Doesn't show its content, because <see cref="Fill"/> does this.</summary>
    void MarkTabAsSelected(string tabId)
    {
        isMarkingTab = true;
        tabGroup.SetSelectedTab(tabGroup.GetTab(tabId)!, forceRefresh: true);
        isMarkingTab = false;
    }

    /// <summary>Locks the tabs whose auctions the player can't enter yet, and unlocks the others.</summary>
    void LockTabs()
    {
        foreach (var tabId in tabList)
        {
            var isUnlocked = CanPlayAuction(GetAuctionOrder(tabId));
            var state = isUnlocked ? Tab.TabState.DESELECTED : Tab.TabState.LOCKED;
            tabGroup.GetTab(tabId)!.SetTabState(state, force: true);
        }
    }

    /// <summary>Shows the collections whose rarity belongs to the selected tab. Leaves out the collections of seasons.</summary>
    void FillCollectionCards()
    {
        var tabIndex = Array.IndexOf(tabList, currentTab);
        var rarity = tabRarity[tabIndex];
        var cards = GameData.CollectionSettings.collections.Where(IsShown).Select(CreateCard);
        scrollView.UpdateData([.. cards.OrderBy(static card => card.GetSortScore())]);

        bool IsShown(CollectionData collection)
        {
            // the collections of seasons have a sub-type
            var isPermanent = string.IsNullOrEmpty(collection.collectionSubType);
            return isPermanent && collection.collectionType == CollectionType.NORMAL && collection.rarity == rarity;
        }
    }

    static CollectionItemData CreateCard(CollectionData collection)
    {
        var record = GameData.Collections.GetCollectionSaveByCollectionId(collection.collectionId);
        return new(collection, record, callbackCompleteCollection: null, collection.collectionOrder);
    }

    /// <summary>Shows the auction and the collections of the tab that the player has selected.</summary>
    public void ChangeTab(Tab tab)
    {
        if (isMarkingTab || tab.id == currentTab)
            return;

        currentTab = tab.id;
        var auction = selectedPinData.FindAuction(GetAuctionOrder(currentTab));
        if (auction is not null)
            SelectAuction(auction);

        RefreshInfo();
        FillCollectionCards();
    }

    public static BasePreAuctionView Build(SceneObject parent) => BuildPanel<AllCollectionsPreAuctionView>(parent, static (body, view) =>
    {
        view.BuildTabs(body);
        view.BuildCollectionCards(body);

        // explains why a tab is locked
        var message = TemporaryMessage.Build(view.scrollView.Object, anchor: new(0.5f, 1),
            width: CellCollectionView.NormalCellSize.X, verticalOffset: -Theme.SpacingXS);
        view.tabGroup.onLockedTabSelected.Add(_ => message.Show(StringTables.Get(TextTables.Common, "pin_requirement_collection")));
        view.tabGroup.onSelectTabChange.Add(_ => message.transition.Hide());
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
    });

    void BuildTabs(SceneObject body)
    {
        // each tab has the name of its rarity
        var tabs = tabList.Zip(tabRarity, static (id, rarity) => (id, HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true)));
        tabGroup = body.AddTabs([.. tabs]);

        // prevents the group from selecting its first tab at the start, because ConfigureTabs selects one
        tabGroup.onAwake = false;
        tabGroup.onSelectTabChange.Add(ChangeTab);
    }

    void BuildCollectionCards(SceneObject body)
    {
        // the list is as high as one card and a part of the next one
        const float visibleCards = 1.6f;
        scrollView = body.AddCellList<CollectionScrollView>(CellCollectionView.NormalCellSize.Y * visibleCards, static grid =>
        {
            grid.cellPrefab = CellCollectionView.NormalCellTemplate;
            grid.startAxisCellCount = ColumnCount;
            grid.cellSize = CellCollectionView.NormalCellSize;
        });
    }
}
