using Tests.Game.Auction;
using Tests.Game.Net;
using Vantor.League;

namespace Tests.Game.Life;

/// <summary>Simulates a player who plays every morning and every evening, and uses every feature that is available.</summary>
public sealed class FortnightTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    /// <summary>Number of days to play: 14 if LONG_CHECK is set, otherwise 1.</summary>
    public static TheoryData<int> Days => [Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 1 : 14];

    /// <summary>Names of the buttons that are pressed inside buildings. They collect finished items, accept offers and pay for repairs.</summary>
    static readonly string[] workshopButtons = ["ready machine", "collect", "accept", "see offer", "buy", "take it", "continue", "important_no"];

    static readonly BuildingType[] workshops =
        [BuildingType.CLEANING, BuildingType.COLLEGE, BuildingType.REPAIRSHOP, BuildingType.DISMANTLE, BuildingType.PAWNSHOP];

    static readonly string[] auctionIds = ["coast_1", "guess_1", "bid_or_pass_1", "dutch_1"];

    /// <summary>The highest number of items that a storage unit can contain.</summary>
    const int MaxUnitItems = 10;

    /// <summary>Number of times that the player has played so far, including the current one.</summary>
    int visitCount;

    [Theory]
    [MemberData(nameof(Days))]
    public void Buildings_open_and_data_matches_the_server_after_each_day_of_play(int days)
    {
        // in the two weeks after this Monday, a season ends, and the league weeks end on Sundays
        AdvanceClockTo("2030-12-23 08:00");
        StartInCity();
        for (var day = 1; day <= days; day++)
        {
            // plays in the morning, and comes back in the evening
            PlayVisit();
            SpendTimeInBackground(TimeSpan.FromHours(10));

            // plays in the evening, and comes back on the next morning
            PlayVisit();
            SpendTimeInBackground(TimeSpan.FromHours(14));

            // all buildings must still open, and the game's data must be the same as the server's
            CheckAllBuildingsOpen();
            AssertDataMatchesServer();
        }
    }

    /// <summary>Enters and leaves one building of each type. Fails if a building doesn't open.</summary>
    void CheckAllBuildingsOpen()
    {
        var usableBuildings = City.BuildingsView.Where(static view => view.GetBuildingStatus() == BuildingStatus.NORMAL);
        var buildingOfEachType = usableBuildings.DistinctBy(static view => view.GetBuildingType()).ToArray();
        foreach (var building in buildingOfEachType)
        {
            EnterBuilding(building);
            LeaveBuilding(building);
        }
    }

    /// <summary>Closes the open popups. For a new level it collects the rewards, because the popup would open again otherwise.</summary>
    protected override void CloseOpenPopups()
    {
        if (Pages.IsTopPopup(LevelUpController.IN_LEVEL_UP_PAGE))
            Press(Key.Enter);
        else
            base.CloseOpenPopups();
    }

    /// <summary>Uses all features once, as a player does who has some time in the morning or in the evening.</summary>
    void PlayVisit()
    {
        visitCount++;

        // in every third visit, the response to the first request is lost
        if (visitCount % 3 == 0)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);

        CollectIncome();
        foreach (var type in workshops)
        {
            var workshop = City.GetBuildingViewByType(type);
            if (workshop is not null && workshop.GetBuildingStatus() == BuildingStatus.NORMAL)
                WorkInBuilding(workshop);
        }

        UpgradeBuilding();
        ShowBestItemsInLeague();
        PlayAuctionIfStorageHasRoom();
        CloseAutomaticPopups();
        CollectTaskRewards(HubTasksTab.TASKS);
        CollectTaskRewards(HubTasksTab.SEASON_TASKS);
        CollectTaskRewards(HubTasksTab.MISSIONS);
    }

    /// <summary>Plays an auction and wins its first unit, if the storage has room for all its items. Each visit plays another auction.</summary>
    void PlayAuctionIfStorageHasRoom()
    {
        var hasRoomForUnit = StoredItemCount + MaxUnitItems <= Player.playerInventory.itemsLimitCount;
        if (!hasRoomForUnit)
            return;

        var auctionId = auctionIds[visitCount % auctionIds.Length];
        PlayAuction(auctionId, wantsUnit: static unitIndex => unitIndex == 0);
    }

    /// <summary>Joins the league and shows the player's best items there. Skips the steps that aren't possible on this day.</summary>
    void ShowBestItemsInLeague()
    {
        // the buttons of these steps, in the order in which they are pressed
        string[] buttonNames = ["league plate", "register", "edit_finds", "choose_best", "show_finds"];
        foreach (var name in buttonNames)
        {
            var button = FindUsableButton(name);
            if (button is null)
                continue;

            Press(button);
            RunSeconds(2.5f);
        }

        // returns to the city
        LeagueMenuController.CurrentPage?.CloseLeague();
        RunUntil(static () => IsCityIdle || Pages.HasPopupOpen);
        CloseAutomaticPopups();
    }

    /// <summary>Returns the button with this name; null if there is none that the player can press now.</summary>
    Button? FindUsableButton(string name) => World.Scenes.FindAll<Button>()
        .Find(button => button.Object.Name == name && button is { IsInteractableInHierarchy: true, CanBeTapped: true });

    void CollectIncome()
    {
        var now = GameTimeController.GetServerCurrentTime();
        var buildingsWithIncome = City.BuildingsView.FindAll(view => view.buildingSaveData!.CanCollect(now));
        buildingsWithIncome.ForEach(Tap);
        CloseAutomaticPopups();
    }

    /// <summary>Collects the finished items in a workshop, and fills its empty slots, until nothing is left to do.</summary>
    void WorkInBuilding(BuildingView building)
    {
        const int MaxActions = 20;
        EnterBuilding(building);
        for (var action = 0; action < MaxActions; action++)
        {
            var hasDoneSomething = TryPressWorkshopButton() || TryAddItem(attempt: action);
            if (!hasDoneSomething)
                break;

            RunSeconds(1.5f);
        }

        LeaveBuilding(building);
    }

    /// <summary>Presses the first of the <see cref="workshopButtons"/> that can be pressed now. Returns false if there is none.</summary>
    bool TryPressWorkshopButton()
    {
        var button = workshopButtons.Select(FindUsableButton).FirstOrDefault(static button => button is not null);
        if (button is null)
            return false;

        Press(button);
        return true;
    }

    /// <summary>Puts one of the first three items into an empty slot of the workshop. Returns false if there is no empty slot or no item.</summary>
    /// <param name="attempt">Each attempt chooses another item, because the workshop may refuse one.</param>
    bool TryAddItem(int attempt)
    {
        var menu = World.Scenes.Find<ItemSlotsMenu>();
        if (menu?.GetEmptySlot() is null)
            return false;

        var itemCells = menu.inventory.uiItemList.optionalItemScrollView.myItems;
        if (itemCells is not { Count: > 0 })
            return false;

        var choiceCount = Math.Min(3, itemCells.Count);
        Press(itemCells[attempt % choiceCount]);
        return true;
    }

    /// <summary>Taps a building in the city until it opens. If it has an interior, goes inside.</summary>
    void EnterBuilding(BuildingView building)
    {
        // the city stays idle if a tap has only collected the building's income
        for (var taps = 0; IsCityIdle; taps++)
        {
            Assert.True(taps < 3, $"{building.GetBuildingType()} stays closed");
            Tap(building);
            RunSeconds(2);
        }

        // a building without an interior only shows a menu in the city, which has no button for entering
        var enterButton = World.Scenes.FindAll<Button>().Find(static button => button is { Object.Name: "enter", IsInteractable: true, CanBeTapped: true });
        if (enterButton is null)
            return;

        Press(enterButton);
        RunUntil(static () => Pages.currentPage != CityPages.BuildingRadialMenu && Pages.GetBackButtonUI() is { button.CanBeTapped: true });
        RunSeconds(2);
    }

    /// <summary>Closes the open pages and popups one after another, until the player is back in the city.</summary>
    void LeaveBuilding(BuildingView building)
    {
        for (var presses = 0; !IsCityIdle; presses++)
        {
            Assert.True(presses < 10, $"{building.GetBuildingType()}: {DescribeOpenPage()}");

            // the popup about a new level closes only with the Enter key, which collects its rewards
            var isLevelUpPopupOpen = Pages.IsTopPopup(LevelUpController.IN_LEVEL_UP_PAGE);
            Press(isLevelUpPopupOpen ? Key.Enter : Key.Escape);
        }

        // the city can be open for a moment before it is idle; a press at that time opens the question about leaving the game
        World.Scenes.Find<QuitGamePopup>()!.ClosePopup();
        RunSeconds(1);
    }

    /// <summary>
    /// Upgrades the first building that the player can afford: buys small upgrades within its level, or starts the upgrade to its next level.
    /// </summary>
    void UpgradeBuilding()
    {
        // a square with a statue has no upgrade popup
        var building = City.BuildingsView.Find(static view => view.GetBuildingType() != BuildingType.STATUE_SQUARE && CanUpgrade(view.buildingSaveData!));
        if (building is null)
            return;

        OpenUpgradePopup(building);

        // the popup shows either a button for small upgrades, which must be held, or the major upgrade, which the Enter key starts
        var minorUpgradeButton = World.Scenes.FindAll<Button>()
            .Find(static button => button is { Object.Name: "hold to upgrade", IsInteractable: true, CanBeTapped: true });
        if (minorUpgradeButton is not null)
            HoldButton(minorUpgradeButton, steps: 300);
        else
            Press(Key.Enter);

        RunSeconds(2);
        CloseAutomaticPopups();
    }

    /// <summary>Returns whether the player can pay for the building's next upgrade now, and meets all other requirements.</summary>
    static bool CanUpgrade(BuildingSaveData building)
    {
        // an end date means that the building is still being built or upgraded
        if (building.cityBuildingStatus != BuildingStatus.NORMAL || building.endDateTime is not null)
            return false;

        // a level consists of several small upgrades, which only cost something
        var currentLevel = building.GetBuildingData()!;
        if (building.IsDoingMinorLevels())
            return Player.playerWallet.CheckCosts(currentLevel.minorLevel!.costData);

        // after them comes the major upgrade to the next level
        var hasNextLevel = currentLevel.GetNextLevelBuilding() is not null;
        return hasNextLevel && building.GetAmountUnfulfilledRequirementsAndCosts() == 0;
    }

    /// <summary>Opens a tab of the notice board, and collects up to six rewards of completed tasks there.</summary>
    void CollectTaskRewards(HubTasksTab tab)
    {
        const int MaxRewards = 6;
        HubTasksController.OpenBoard(tab);
        RunUntilPopupOpens(HubTasksController.PageName);
        RunSeconds(1);
        for (var count = 0; count < MaxRewards; count++)
        {
            var collectButton = FindCollectButton();
            if (collectButton is null)
                break;

            Press(collectButton);
            RunSeconds(2.5f);
        }

        CloseAutomaticPopups();
    }

    Button? FindCollectButton()
    {
        string[] buttonTexts = [StringTables.Get(TextTables.HubTasks, "collect"), StringTables.Get(TextTables.HubTasks, "collect_all")];
        return World.Scenes.FindAll<Button>().Find(button => button is { IsInteractableInHierarchy: true, CanBeTapped: true }
            && buttonTexts.Contains(button.Object.GetInBranch<Text>()?.Content));
    }
}
