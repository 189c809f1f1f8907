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
        // starts on a day after which a season ends within the two weeks, and a league week ends on each Sunday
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
            LookIntoAllBuildings();
            AssertDataMatchesServer();
        }
    }

    /// <summary>Enters one building of each type.</summary>
    void LookIntoAllBuildings()
    {
        var buildings = City.BuildingsView.Where(static view => view.GetBuildingStatus() == BuildingStatus.NORMAL)
            .DistinctBy(static view => view.GetBuildingType()).ToArray();
        foreach (var building in buildings)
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
        // loses the response to the first request of every third visit
        visitCount++;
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
        ShowInLeague();

        // plays an auction and wins its first unit, but only if the storage has room for all items of a unit
        var hasRoomForUnit = StoredItemCount + MaxUnitItems <= Player.playerInventory.itemsLimitCount;
        if (hasRoomForUnit)
            PlayAuction(auctionIds[visitCount % auctionIds.Length], wantsUnit: static unit => unit == 0);
        CloseAutomaticPopups();

        // collects the rewards of all completed tasks
        foreach (var tab in (HubTasksTab[])[HubTasksTab.TASKS, HubTasksTab.SEASON_TASKS, HubTasksTab.MISSIONS])
            CollectTaskRewards(tab);
    }

    /// <summary>Joins the league and shows the best items, as far as the buttons for this are available.</summary>
    void ShowInLeague()
    {
        // presses the buttons that lead through the league, in this order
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

    /// <summary>Presses everything that can be pressed in a workshop: first the buttons, then items for empty slots.</summary>
    void WorkInBuilding(BuildingView building)
    {
        EnterBuilding(building);
        for (var attempt = 0; attempt < 20; attempt++)
        {
            var button = workshopButtons.Select(FindUsableButton).FirstOrDefault(static button => button is not null);
            if (button is not null)
                Press(button);
            else if (!TryAddItem(attempt))
                break;
            RunSeconds(1.5f);
        }

        LeaveBuilding(building);
    }

    /// <summary>Puts one of the first three items into an empty slot of the workshop. Returns false if there is no empty slot or no item.</summary>
    bool TryAddItem(int attempt)
    {
        var menu = World.Scenes.Find<ItemSlotsMenu>();
        if (menu?.GetEmptySlot() is null)
            return false;

        var items = menu.inventory.uiItemList.optionalItemScrollView.myItems;
        if (items is not { Count: > 0 })
            return false;

        // tries another item each time, because the workshop may refuse one
        Press(items[attempt % Math.Min(3, items.Count)]);
        return true;
    }

    void EnterBuilding(BuildingView building)
    {
        // taps the building again if the first tap has only collected its income
        for (var taps = 0; IsCityIdle; taps++)
        {
            Assert.True(taps < 3, $"{building.GetBuildingType()} stays closed");
            Tap(building);
            RunSeconds(2);
        }

        // some buildings have no interior, and only show a menu in the city
        var enterButton = World.Scenes.FindAll<Button>().Find(static button => button is { Object.Name: "enter", IsInteractable: true, CanBeTapped: true });
        if (enterButton is null)
            return;

        Press(enterButton);
        RunUntil(static () => Pages.currentPage != CityPages.BuildingRadialMenu && Pages.GetBackButtonUI() is { button.CanBeTapped: true });
        RunSeconds(2);
    }

    void LeaveBuilding(BuildingView building)
    {
        for (var steps = 0; !IsCityIdle; steps++)
        {
            Assert.True(steps < 10, $"{building.GetBuildingType()}: {DescribeOpenPage()}");
            // collects the rewards of a new level with the Enter key, because that popup doesn't close with the Escape key
            Press(Pages.IsTopPopup(LevelUpController.IN_LEVEL_UP_PAGE) ? Key.Enter : Key.Escape);
        }

        // closes the question about leaving the game, which the last press of Escape may have opened
        World.Scenes.Find<QuitGamePopup>()!.ClosePopup();
        RunSeconds(1);
    }

    /// <summary>
    /// Upgrades the first building that the player can afford: buys small upgrades within its level, or starts the upgrade to its next level.
    /// </summary>
    void UpgradeBuilding()
    {
        var building = City.BuildingsView.Find(static view => view.GetBuildingType() != BuildingType.STATUE_SQUARE && CanUpgrade(view.buildingSaveData!));
        if (building is null)
            return;

        OpenUpgradePopup(building);

        // holds the button for small upgrades, or starts the major upgrade with the Enter key if there is no such button
        var minorUpgradeButton = World.Scenes.FindAll<Button>()
            .Find(static button => button is { Object.Name: "hold to upgrade", IsInteractable: true, CanBeTapped: true });
        if (minorUpgradeButton is not null)
            HoldButton(minorUpgradeButton, steps: 300);
        else
            Press(Key.Enter);

        RunSeconds(2);
        CloseAutomaticPopups();
    }

    static bool CanUpgrade(BuildingSaveData building)
    {
        if (building.cityBuildingStatus != BuildingStatus.NORMAL || building.endDateTime is not null)
            return false;
        if (building.IsDoingMinorLevels())
            return Player.playerWallet.CheckCosts(building.GetBuildingData()!.minorLevel!.costData);

        var hasNextLevel = building.GetBuildingData()!.GetNextLevelBuilding() is not null;
        return hasNextLevel && building.GetAmountUnfulfilledRequirementsAndCosts() == 0;
    }

    /// <summary>Opens a tab of the notice board, and presses its buttons that collect rewards.</summary>
    void CollectTaskRewards(HubTasksTab tab)
    {
        HubTasksController.OpenBoard(tab);
        RunUntilPopupOpens(HubTasksController.PageName);
        RunSeconds(1);
        for (var taps = 0; taps < 6; taps++)
        {
            var button = FindCollectButton();
            if (button is null)
                break;

            Press(button);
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
