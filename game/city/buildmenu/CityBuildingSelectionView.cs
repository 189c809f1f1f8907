namespace Vantor;

/// <summary>The build menu: the player pulls a card onto the marked lot, or taps it to learn more. Its cards are made one a frame when it first opens.</summary>
public partial class CityBuildingSelectionView : Component
{
    public UIPage buildingSelectionViewPage = null!;
    public UIListHolderComponent listTabsComponent = null!, listButtonsComponent = null!;

    /// <summary>Lies above the list: a card is carried there.</summary>
    public SceneObject draggableParent = null!;

    readonly List<BuildingTabButton> tabButtons = [];

    /// <summary>Tabs that show something else than cards.</summary>
    readonly Dictionary<BuildingCategoryType, IBuildMenuPanel> ownPanels = [];
    List<BaseBuildBuildingButton> buildingButtons = [];
    BuildingMenuUITabData? currentTab;
    bool alreadyFilled;

    /// <summary>The card that looked last whether it may be placed, and the changes of the player that all of them have seen.</summary>
    int perFrameButtonsUpdateIndex, seenPlayerChanges;

    static SettingsBuildingMenuUIData Settings => Containers.Get<SettingsBuildingMenuUIScriptable>().Data;

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    protected override void OnStarted()
    {
        City.SetCityBuildingSelectionView(this);
        Build().Forget();
    }

    async Task Build()
    {
        if (alreadyFilled)
            return;
        foreach (var tab in Settings.tabs.Where(HasContent))
        {
            var button = listTabsComponent.Spawn(TabTemplate);
            button.Fill(tab, ChangeTab);
            tabButtons.Add(button);
        }
        SelectWanted();
        foreach (var tab in Settings.tabs)
            if (tab.tabType is BuildingCategoryType.DECORATION or BuildingCategoryType.RENT_HOUSE)
                foreach (var id in tab.entriesOnTab)
                {
                    if (Containers.Get<DatabaseBuildingsScriptable>().GetEntryById(id) is not { } building)
                        continue;
                    AddCard(building.Data.id);
                    await HelperCore.WaitAtLeastOneFrame();
                    if (IsDestroyed)
                        return;
                }
        alreadyFilled = true;
        if (currentTab is { } shown)
            ShowButtons(shown);
        CheckNoticeTabs();
    }

    static bool HasContent(BuildingMenuUITabData tab) => tab.tabType != BuildingCategoryType.CITY_SKIN || BuildMenuPanels.Of(tab.tabType) is not null;

    void AddCard(string id)
    {
        var card = listButtonsComponent.Spawn(BuildingCards.Template);
        card.Fill(id);
        card.SetDraggingParent(draggableParent);
        card.Object.SetActive(currentTab?.entriesOnTab.Contains(id) == true);
        buildingButtons.Add(card);
    }

    // --- opening and closing

    /// <summary>Without a lot there is nothing to build on: then the player is led to one.</summary>
    public void DoFill()
    {
        if (City.SelectedLot is null && !City.isChoosingTown)
        {
            if (HelperCity.HasAnyLot())
                HelperCity.GoToAnyLot(moveCamera: true);
            else
                HelperCity.GoToCityPage();
            return;
        }
        CheckAllNotices();
        SelectWanted();
        list.Position = new(0, 1);
    }

    /// <summary>Who comes for the town finds its tab alone.</summary>
    void SelectWanted()
    {
        PlaceTray();
        foreach (var tab in tabButtons)
            tab.Object.SetActive(!City.isChoosingTown || tab.GetMenuType() == BuildingCategoryType.CITY_SKIN);
        if (City.isChoosingTown)
            tabButtons.Find(static tab => tab.GetMenuType() == BuildingCategoryType.CITY_SKIN)?.SelectFirst();
        else
            SelectFirst();
    }

    /// <summary>What somebody asks for is seen at once.</summary>
    public void SelectFirst()
    {
        var first = AskedBuilding.Id is { } asked && Array.Find(Settings.tabs, tab => tab.entriesOnTab.Contains(asked)) is { } tab ? tab : Settings.tabs[0];
        tabButtons.Find(tab => tab.GetMenuId() == first.id)?.SelectFirst();
    }

    public void Close()
    {
        ShowPanel(BuildingCategoryType.NONE);
        City.isChoosingTown = false;
        UpdateButtonsNotice();
        CheckNoticeTabs();
    }

    /// <summary>Back to the city; the lot is let go.</summary>
    public void SendClose()
    {
        City.SelectedLot?.UpdateUnlockedPin();
        City.ResetSelectedLot();
        Send(new TriggerChangePage(CityPages.Main));
    }

    // --- tabs

    public void ChangeTab(string tabId)
    {
        UpdateButtonsNotice();
        foreach (var tab in tabButtons)
            if (tab.GetMenuId() != tabId)
                tab.UnSelectThis();
        currentTab = Settings.GetTabByID(tabId);
        if (currentTab is not { } shown)
            return;
        ShowPanel(buildingSelectionViewPage.isPageEnabled ? shown.tabType : BuildingCategoryType.NONE);
        // a panel that closes has been seen
        CheckNoticeTabs();
        ShowButtons(shown);
    }

    /// <summary>Opens what a tab shows in the place of cards, and closes what was open.</summary>
    void ShowPanel(BuildingCategoryType tab)
    {
        foreach (var (type, panel) in ownPanels)
            if (type != tab)
                panel.Close();
        var build = BuildMenuPanels.Of(tab);
        ShowCards(build is null);
        if (build is null)
            return;
        if (!ownPanels.TryGetValue(tab, out var own))
        {
            ownPanels[tab] = own = build(panelPlace);
            own.PreFill(CheckNoticeTabs);
        }
        own.Fill();
    }

    /// <summary>What somebody asks for comes first, then what can be placed, and then what unlocks soonest.</summary>
    void ShowButtons(BuildingMenuUITabData tab)
    {
        var asked = AskedBuilding.Id;
        foreach (var button in buildingButtons)
        {
            var isShown = tab.entriesOnTab.Contains(button.GetSettingBuildingId());
            button.Object.SetActive(isShown);
            if (!isShown)
                continue;
            button.UpdateVisual();
            button.UpdateCanPlace(editNotices: buildingSelectionViewPage.isPageEnabled);
            button.ShowAsker(button.GetSettingBuildingId() == asked ? AskedBuilding.Asker : CharacterType.NONE);
        }
        buildingButtons = [.. buildingButtons.OrderByDescending(button => button.GetSettingBuildingId() == asked).ThenByDescending(static button => button.canPlace).ThenBy(static button => button.GetUnlockLevelBuilding())];
        foreach (var button in buildingButtons)
            button.Object.SetAsLastSibling();
        list.Position = new(0, 1);
    }

    // --- what is new

    public void CheckAllNotices()
    {
        UpdateButtonsNotice();
        CheckNoticeTabs();
    }

    public void ResetNotices() => CheckAllNotices();

    public void UpdateButtonsNotice() => buildingButtons.ForEach(static button => button.UpdateCanPlace(false));

    public void CheckNoticeTabs()
    {
        foreach (var tab in tabButtons)
            tab.SetNotice(buildingButtons.Exists(button => button.CheckActiveNotice() && tab.CheckHasBuildingIdInMenu(button.GetSettingBuildingId()))
                || tab.GetMenuType() == BuildingCategoryType.CITY_SKIN && NotificationHelper.CheckHasSkinNotification(SkinType.CITY));
    }

    public int GetTotalNotices() => buildingButtons.Count(static button => button.CheckActiveNotice()) + ownPanels.Values.Sum(static panel => panel.GetAmountNotices());

    protected override void OnStep() => UpdateNotices();

    /// <summary>While the menu is closed, its cards take turns to look at what has changed for the player.</summary>
    public void UpdateNotices()
    {
        if (!alreadyFilled || buildingSelectionViewPage.isPageEnabled || seenPlayerChanges == CitySigns.PlayerChanges || !HelperCore.IsFrameToUpdate())
            return;
        buildingButtons[perFrameButtonsUpdateIndex].UpdateCanPlace(false);
        perFrameButtonsUpdateIndex = (perFrameButtonsUpdateIndex + 1) % buildingButtons.Count;
        if (perFrameButtonsUpdateIndex == 0)
            seenPlayerChanges = CitySigns.PlayerChanges;
    }

    // --- for guides

    public BuildingTabButton? GetTabButton(string id) => tabButtons.Find(tab => tab.GetMenuId() == id);

    public BaseBuildBuildingButton? GetBuildingButton(string settingsBuildingId) => buildingButtons.Find(button => button.GetSettingBuildingId() == settingsBuildingId);
}
