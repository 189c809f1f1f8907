namespace Vantor;

/// <summary>
/// The build menu. The player drags a card onto a free lot, or taps it for details. The cards are created one per frame to avoid a pause.
/// </summary>
public partial class CityBuildingSelectionView : Component
{
    public UIPage buildingSelectionViewPage = null!;
    public UIListHolderComponent listTabsComponent = null!, listButtonsComponent = null!;

    /// <summary>Object that holds a card while it is dragged. It is drawn above the list.</summary>
    public SceneObject draggableParent = null!;

    readonly List<BuildingTabButton> tabButtons = [];

    /// <summary>Panels for those tabs of the build menu that show other content than building cards.</summary>
    readonly Dictionary<BuildingCategoryType, IBuildMenuPanel> tabPanels = [];
    List<BaseBuildBuildingButton> buildingButtons = [];
    BuildingMenuUITabData? currentTab;
    bool alreadyFilled;

    /// <summary>Index of the card that is updated next.</summary>
    int perFrameButtonsUpdateIndex;

    /// <summary>Version of the player's data for which all cards have been updated.</summary>
    int shownPlayerDataVersion;

    static SettingsBuildingMenuUIData Settings => GameData.Get<SettingsBuildingMenuUIScriptable>().Data;

    protected override void OnStarted()
    {
        GameData.City.SetCityBuildingSelectionView(this);
        CreateTabsAndCards().Forget();
    }

    async Task CreateTabsAndCards()
    {
        CreateTabs();
        SelectStartTab();
        foreach (var tab in Settings.tabs)
        {
            var hasBuildingCards = tab.tabType is BuildingCategoryType.DECORATION or BuildingCategoryType.RENT_HOUSE;
            if (hasBuildingCards)
                await CreateCards(tab);
            if (IsDestroyed)
                return;
        }

        alreadyFilled = true;
        // the selected tab was shown before all its cards existed, so it is shown again
        if (currentTab is not null)
            ShowCardsOfTab(currentTab);
        UpdateTabBadges();
    }

    void CreateTabs()
    {
        foreach (var tab in Settings.tabs.Where(HasContent))
        {
            var button = listTabsComponent.Spawn(TabTemplate);
            button.Fill(tab, ChangeTab);
            tabButtons.Add(button);
        }
    }

    /// <summary>Creates the cards of a tab, one in each frame. Stops if the menu is destroyed.</summary>
    async Task CreateCards(BuildingMenuUITabData tab)
    {
        foreach (var id in tab.entriesOnTab)
        {
            var building = GameData.Get<DatabaseBuildingsScriptable>().GetEntryById(id);
            if (building is null)
                continue;

            AddCard(building.Data.id);
            await HelperCore.WaitAtLeastOneFrame();
            if (IsDestroyed)
                return;
        }
    }

    /// <summary>Returns whether a tab is shown. The tab for skins is empty if the game has no feature that fills it.</summary>
    static bool HasContent(BuildingMenuUITabData tab) =>
        tab.tabType != BuildingCategoryType.CITY_SKIN || BuildMenuPanelRegistry.FindPanelFactory(tab.tabType) is not null;

    void AddCard(string id)
    {
        var card = listButtonsComponent.Spawn(BuildingCardTemplates.BuildingCardTemplate);
        card.Fill(id);
        card.SetDraggingParent(draggableParent);
        card.Object.SetActive(currentTab?.entriesOnTab.Contains(id) == true);
        buildingButtons.Add(card);
    }

    // --- opening and closing

    /// <summary>Fills the menu. If no lot is selected, takes the player to a free lot instead.</summary>
    public void DoFill()
    {
        // a building needs a lot, but a skin for the city doesn't
        if (GameData.City.SelectedLot is null && !GameData.City.isChoosingCitySkin)
        {
            if (HelperCity.HasAnyLot())
                HelperCity.GoToAnyLot(moveCamera: true);
            else
                HelperCity.GoToCityPage();
            return;
        }

        UpdateAllBadges();
        SelectStartTab();
        ScrollToFirstCard();
    }

    /// <summary>Selects the tab with which the menu opens. If the player came to choose a skin for the city, only the tab with skins is visible.</summary>
    void SelectStartTab()
    {
        ResizeMenu();
        var showsOnlySkins = GameData.City.isChoosingCitySkin;
        foreach (var tab in tabButtons)
            tab.Object.SetActive(IsSkinTab(tab) || !showsOnlySkins);

        if (showsOnlySkins)
            tabButtons.Find(IsSkinTab)?.Select();
        else
            SelectFirst();
    }

    static bool IsSkinTab(BuildingTabButton tab) => tab.GetMenuType() == BuildingCategoryType.CITY_SKIN;

    /// <summary>Selects the tab with the building that a mission asks for, or the first tab if there is none.</summary>
    public void SelectFirst()
    {
        var missionBuildingId = CurrentBuildMission.RequiredBuildingId;
        var missionTab = missionBuildingId is null ? null : Array.Find(Settings.tabs, tab => tab.entriesOnTab.Contains(missionBuildingId));
        var firstTab = missionTab ?? Settings.tabs[0];
        tabButtons.Find(tab => tab.GetMenuId() == firstTab.id)?.Select();
    }

    public void Close()
    {
        // the cards of buildings stay hidden, because a closed panel is still visible while the menu fades out
        foreach (var panel in tabPanels.Values)
            panel.Close();
        GameData.City.isChoosingCitySkin = false;
        UpdateAllBadges();
    }

    /// <summary>Closes the menu, deselects the lot and returns to the city.</summary>
    public void SendClose()
    {
        GameData.City.SelectedLot?.UpdateUnlockedPin();
        GameData.City.ResetSelectedLot();
        Send(new TriggerChangePage(CityPages.Main));
    }

    // --- tabs

    /// <summary>Shows the content of a tab: building cards, or a panel of its own.</summary>
    public void ChangeTab(string tabId)
    {
        // cards that the player has seen on the previous tab lose their "new" badges
        UpdateCardBadges();
        foreach (var tab in tabButtons)
            if (tab.GetMenuId() != tabId)
                tab.UnSelectThis();

        currentTab = Settings.GetTabByID(tabId);
        if (currentTab is null)
            return;

        // while the menu is closed, no panel opens
        var shownType = buildingSelectionViewPage.isPageEnabled ? currentTab.tabType : BuildingCategoryType.NONE;
        ShowPanel(shownType);

        // a tab has a badge while something on it is new. The entries of the closed panel aren't new any more
        UpdateTabBadges();
        ShowCardsOfTab(currentTab);
    }

    /// <summary>Shows the tab's own panel, or the building cards if the tab has none. Closes the panel of the previous tab.</summary>
    void ShowPanel(BuildingCategoryType tab)
    {
        foreach (var (type, panel) in tabPanels)
            if (type != tab)
                panel.Close();

        var createPanel = BuildMenuPanelRegistry.FindPanelFactory(tab);
        if (createPanel is null)
        {
            SetCardListVisible(true);
            return;
        }

        SetCardListVisible(false);
        // creates the panel when the player opens its tab for the first time
        if (!tabPanels.TryGetValue(tab, out var shownPanel))
        {
            shownPanel = createPanel(panelParent);
            tabPanels[tab] = shownPanel;
            shownPanel.PreFill(onPreviewCallback: UpdateTabBadges);
        }

        shownPanel.Fill();
    }

    /// <summary>
    /// Shows the cards of a tab. The building that a mission asks for comes first, then those that can be placed, then the others. Within these groups, the
    /// cards are in the order of the player level that they require.
    /// </summary>
    void ShowCardsOfTab(BuildingMenuUITabData tab)
    {
        var missionBuildingId = CurrentBuildMission.RequiredBuildingId;
        foreach (var card in buildingButtons)
        {
            var isOnTab = tab.entriesOnTab.Contains(card.GetSettingBuildingId());
            card.Object.SetActive(isOnTab);
            if (isOnTab)
                UpdateCard(card, IsForMission(card));
        }

        buildingButtons =
        [
            .. buildingButtons.OrderByDescending(IsForMission)
                .ThenByDescending(static card => card.canPlace)
                .ThenBy(static card => card.GetUnlockLevelBuilding()),
        ];
        // puts the cards on the screen into the order of the list
        foreach (var card in buildingButtons)
            card.Object.SetAsLastSibling();
        ScrollToFirstCard();

        bool IsForMission(BaseBuildBuildingButton card) => card.GetSettingBuildingId() == missionBuildingId;
    }

    void ScrollToFirstCard() => cardList.ScrollPosition = new(0, 1);

    /// <summary>Updates the content of a card and whether its building can be placed.</summary>
    void UpdateCard(BaseBuildBuildingButton card, bool isForMission)
    {
        card.UpdateVisual();
        card.UpdateCanPlace(editNotices: buildingSelectionViewPage.isPageEnabled);
        card.ShowMissionGiver(isForMission ? CurrentBuildMission.MissionGiver : CharacterType.NONE);
    }

    // --- "new" badges

    public void CheckAllNotices()
    {
        UpdateCardBadges();

        // a tab has a badge while one of its cards has one
        UpdateTabBadges();
    }

    void UpdateAllBadges() => CheckAllNotices();

    public void ResetNotices() => CheckAllNotices();

    public void UpdateButtonsNotice() => buildingButtons.ForEach(UpdateWithoutMarkingAsSeen);

    void UpdateCardBadges() => UpdateButtonsNotice();

    /// <summary>Updates whether a card's building can be placed, and the card's "new" badge.</summary>
    static void UpdateWithoutMarkingAsSeen(BaseBuildBuildingButton card) => card.UpdateCanPlace(editNotices: false);

    public void CheckNoticeTabs()
    {
        foreach (var tab in tabButtons)
            tab.SetNotice(HasUnseenCard(tab) || HasUnseenSkin(tab));
    }

    void UpdateTabBadges() => CheckNoticeTabs();

    bool HasUnseenCard(BuildingTabButton tab) =>
        buildingButtons.Exists(card => card.CheckActiveNotice() && tab.CheckHasBuildingIdInMenu(card.GetSettingBuildingId()));

    static bool HasUnseenSkin(BuildingTabButton tab) =>
        tab.GetMenuType() == BuildingCategoryType.CITY_SKIN && NotificationHelper.CheckHasSkinNotification(SkinType.CITY);

    public int GetTotalNotices() =>
        buildingButtons.Count(static button => button.CheckActiveNotice()) + tabPanels.Values.Sum(static panel => panel.GetAmountNotices());

    protected override void OnStep() => UpdateNotices();

    /// <summary>Updates one card in every 15th frame after the player's data has changed, as long as the menu is closed.</summary>
    public void UpdateNotices()
    {
        var areCardsOutdated = shownPlayerDataVersion != FloatingSignCanvas.PlayerDataVersion;
        var isMenuClosed = alreadyFilled && !buildingSelectionViewPage.isPageEnabled;
        if (areCardsOutdated && isMenuClosed && HelperCore.IsFrameToUpdate())
            UpdateNextCard();
    }

    /// <summary>Updates one card. The next call continues with the card after it.</summary>
    void UpdateNextCard()
    {
        var card = buildingButtons[perFrameButtonsUpdateIndex];
        UpdateWithoutMarkingAsSeen(card);

        // the first card follows after the last one. Then all cards show the player's current data
        perFrameButtonsUpdateIndex = (perFrameButtonsUpdateIndex + 1) % buildingButtons.Count;
        if (perFrameButtonsUpdateIndex == 0)
            shownPlayerDataVersion = FloatingSignCanvas.PlayerDataVersion;
    }

    // --- for tutorials

    public BuildingTabButton? GetTabButton(string id) => tabButtons.Find(tab => tab.GetMenuId() == id);

    public BaseBuildBuildingButton? GetBuildingButton(string settingsBuildingId) =>
        buildingButtons.Find(button => button.GetSettingBuildingId() == settingsBuildingId);
}
