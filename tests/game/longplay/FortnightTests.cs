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
            foreach (var hours in (int[])[10, 14])
            {
                PlayVisit();
                SpendTimeInBackground(TimeSpan.FromHours(hours));
            }

            foreach (var building in City.BuildingsView.Where(static view => view.GetBuildingStatus() == BuildingStatus.NORMAL)
                .DistinctBy(static view => view.GetBuildingType()).ToArray())
                LookIntoBuilding(building);
            AssertDataMatchesServer();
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

    void PlayVisit()
    {
        // loses the response to the first request of every third visit
        if (++visitCount % 3 == 0)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        CollectIncome();
        foreach (var type in workshops)
            if (City.GetBuildingViewByType(type) is { } view && view.GetBuildingStatus() == BuildingStatus.NORMAL)
                WorkInBuilding(view);
        UpgradeBuilding();
        ShowInLeague();

        // plays an auction only if the storage has room for all items of a unit
        if (StoredItemCount + MaxUnitItems <= Player.playerInventory.itemsLimitCount)
            PlayAuction(auctionIds[visitCount % auctionIds.Length], static unit => unit == 0);
        CloseAutomaticPopups();
        foreach (var sheet in (HubTasksTab[])[HubTasksTab.TASKS, HubTasksTab.SEASON_TASKS, HubTasksTab.MISSIONS])
            CollectTaskRewards(sheet);
    }

    /// <summary>Joins the league and shows the best items, as far as the buttons for this are available.</summary>
    void ShowInLeague()
    {
        foreach (var name in (string[])["league plate", "register", "edit_finds", "choose_best", "show_finds"])
            if (World.Scenes.FindAll<Button>().Find(button => button.Object.Name == name
                && button is { IsInteractableInHierarchy: true, CanBeTapped: true }) is { } button)
            {
                Press(button);
                RunSeconds(2.5f);
            }

        LeagueMenuController.CurrentPage?.CloseLeague();
        RunUntil(static () => IsCityIdle || Pages.HasPopupOpen);
        CloseAutomaticPopups();
    }

    void CollectIncome()
    {
        foreach (var view in City.BuildingsView.Where(static view => view.buildingSaveData!.CanCollect(GameTimeController.GetServerCurrentTime())).ToArray())
            Tap(view);
        CloseAutomaticPopups();
    }

    void WorkInBuilding(BuildingView building)
    {
        EnterBuilding(building);
        for (var attempt = 0; attempt < 20; attempt++)
        {
            var buttons = World.Scenes.FindAll<Button>().FindAll(static button => button is { IsInteractableInHierarchy: true, CanBeTapped: true });
            if (workshopButtons.Select(name => buttons.Find(button => button.Object.Name == name))
                .FirstOrDefault(static button => button is not null) is { } next)
                Press(next);
            else if (World.Scenes.Find<ItemSlotsMenu>() is { } menu && menu.GetEmptySlot() is not null
                && menu.inventory.uiItemList.optionalItemScrollView.myItems is { Count: > 0 } cells)
                Press(cells[attempt % Math.Min(3, cells.Count)]);
            else
                break;
            RunSeconds(1.5f);
        }

        LeaveBuilding(building);
    }

    void LookIntoBuilding(BuildingView building)
    {
        EnterBuilding(building);
        LeaveBuilding(building);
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

        if (World.Scenes.FindAll<Button>().Find(static button => button.Object.Name == "enter"
            && button is { IsInteractable: true, CanBeTapped: true }) is not { } door)
            return;

        Press(door);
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
        var next = City.BuildingsView.Find(static view => view.buildingSaveData is { cityBuildingStatus: BuildingStatus.NORMAL, endDateTime: null } building
            && view.GetBuildingType() != BuildingType.STATUE_SQUARE
            && (building.IsDoingMinorLevels() ? Player.playerWallet.CheckCosts(building.GetBuildingData()!.minorLevel!.costData)
                : building.GetBuildingData()!.GetNextLevelBuilding() is not null && building.GetAmountUnfulfilledRequirementsAndCosts() == 0));
        if (next is null)
            return;

        OpenUpgradePopup(next);
        if (World.Scenes.FindAll<Button>().Find(static button => button.Object.Name == "hold to upgrade"
            && button is { IsInteractable: true, CanBeTapped: true }) is { } steps)
            HoldButton(steps, 300);
        else
            Press(Key.Enter);
        RunSeconds(2);
        CloseAutomaticPopups();
    }

    void CollectTaskRewards(HubTasksTab sheet)
    {
        HubTasksController.OpenBoard(sheet);
        RunUntilPopupOpens(HubTasksController.PageName);
        RunSeconds(1);
        string[] buttonTexts = [StringTables.Get(TextTables.HubTasks, "collect"), StringTables.Get(TextTables.HubTasks, "collect_all")];
        for (var taps = 0; taps < 6 && World.Scenes.FindAll<Button>().Find(button => button is { IsInteractableInHierarchy: true, CanBeTapped: true }
            && buttonTexts.Contains(button.Object.GetInBranch<Text>()?.Content)) is { } button; taps++)
        {
            Press(button);
            RunSeconds(2.5f);
        }

        CloseAutomaticPopups();
    }
}
