using Tests.Game.Auction;

namespace Tests.Game.City;

/// <summary>
/// Base class for tests that interrupt the player's actions at random: popups stay open, cards are dropped, and auctions and visits begin at any time.
/// </summary>
public abstract class RandomNavigationTest(SamplePlayerProgress progress) : AuctionGameTest(progress)
{
    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 1 : 20)];

    Random random = null!;

    T PickRandom<T>(IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void City_still_responds_to_taps_after_random_navigation(int seed)
    {
        expectsErrors = true;
        random = new Random(seed);
        StartGame();
        WaitForCityAndClosePopups();

        // changes the player only on the server, so the game must restart to load the changes
        ChangePlayer(PreparePlayer, alsoInGame: false);
        ReopenGame();
        WaitForCityAndClosePopups();

        for (var times = 0; times < 100; times++)
        {
            PerformRandomAction();
            RunSteps(PickRandom([1, 10, 30, 90]));
        }

        ReturnToCity();

        // closes a picture that may still be open, and the question about leaving the game, which opens otherwise
        GoBack();
        World.Scenes.Find<QuitGamePopup>()!.ClosePopup();
        RunSeconds(1);

        // a building must still react to a tap
        Tap(City.GetBuildingViewByType(BuildingType.DEPOSIT)!);
        RunSeconds(0.5f);
        Assert.False(IsCityIdle, $"nothing happens; {World.Ui.Input.FindElementAt(World.Input.PointerPosition)?.Path} lies over the building");

        // the game must not have logged that it had to unblock taps by itself
        Assert.DoesNotContain(loggedErrors, static error => error.Contains("has ignored taps"));
    }

    /// <summary>Presses buttons and keys until the player can use the city.</summary>
    void ReturnToCity()
    {
        // a mystery box that is being opened covers the city, although it isn't a page
        for (var times = 0; !IsCityIdle || IPopupBlocker.IsAnyActive; times++)
        {
            Assert.True(times < 400, $"can't return to the city from {DescribeOpenPage()}");

            // the popup about a new level only closes when its rewards are collected
            if (Pages.IsTopPopup(LevelUpController.IN_LEVEL_UP_PAGE))
                Press(World.Scenes.Find<LevelUpFX>()!.claimButton);

            TryToLeavePage(attempt: times);

            // waits a moment, because two quick taps at the same position would count as a double tap
            RunSteps(40);
        }
    }

    /// <summary>Tries to leave the open page. Each attempt does this in another way, because not every page reacts to each key or button.</summary>
    void TryToLeavePage(int attempt)
    {
        // in the city, each second attempt only presses Escape
        if (HelperCity.IsPlayerInCity && attempt % 2 == 0)
        {
            GoBack();
            return;
        }

        var keyWithoutButton = attempt % 3 == 0 ? Key.Escape : Key.Enter;
        ContinueWithoutBuying(keyWithoutButton);
    }

    /// <summary>Presses the button that leads on from the open page. In an auction, this leaves the unit to the rivals.</summary>
    /// <param name="keyWithoutButton">The key to press if the page has no such button.</param>
    void ContinueWithoutBuying(Key keyWithoutButton) => PressContinueButton(wantsUnit: false, fallbackKey: keyWithoutButton);

    /// <summary>Gives the player money and the items for all monuments, and makes some buildings unusable.</summary>
    void PreparePlayer(PlayerData player)
    {
        player.playerWallet.Coins = 1_000_000;
        player.playerWallet.Gems = 5000;
        player.playerWallet.energy = 200;
        player.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 500);
        MakeSomeBuildingsUnusable(player.playerCity);
        AddItemsForMonuments(player.playerInventory);
    }

    /// <summary>Turns about a quarter of the usable buildings into ruins or construction sites.</summary>
    void MakeSomeBuildingsUnusable(PlayerCityData city)
    {
        foreach (var building in city.buildingsData.Where(static building => building.cityBuildingStatus == BuildingStatus.NORMAL))
        {
            var staysUsable = random.Next(4) != 0;
            if (staysUsable)
                continue;

            // a construction ends soon, or has already ended
            var endOfConstruction = Clock.GetUtcNow().UtcDateTime.AddMinutes(random.Next(-10, 10));
            building.cityBuildingStatus = PickRandom([BuildingStatus.BROKEN, BuildingStatus.BUILDING]);
            if (building.cityBuildingStatus == BuildingStatus.BUILDING)
                building.endDateTime = endOfConstruction;
        }
    }

    /// <summary>Adds one item for each slot of the monuments, which are the collections of the type BIG_5.</summary>
    static void AddItemsForMonuments(PlayerInventoryData inventory)
    {
        var monuments = GameData.CollectionSettings.collections.Where(static collection => collection.collectionType == CollectionType.BIG_5);
        foreach (var slot in monuments.SelectMany(static monument => monument.slotsData))
        {
            var uniqueId = $"great {slot.itemConfigId}";
            var item = GameData.Items.CreateRuntimeItem(uniqueId, slot.itemConfigId, acquired: new(2026, 1, 1));
            inventory.itemsData.Add(item);
        }
    }

    void PerformRandomAction()
    {
        var screen = new Box2(Vector2.Zero, World.Ui.ScreenSizeInPixels);
        var buttons = World.Scenes.FindAll<Button>().FindAll(button => button.CanBeTapped && screen.Contains(button.Rect.WorldBounds.Centre));
        if (HelperCity.IsPlayerInCity)
            PerformActionInCity(buttons);
        else if (random.Next(3) == 0 && buttons.Count > 0)
            Press(PickRandom(buttons));
        else
            ContinueWithoutBuying(keyWithoutButton: PickRandom([Key.Escape, Key.Enter]));
    }

    /// <summary>Performs one of many actions that the player can take in the city, such as going to a building or to an auction.</summary>
    /// <param name="buttons">All buttons that can be tapped now.</param>
    void PerformActionInCity(List<Button> buttons)
    {
        // hides the button in the corner, because it leads out of the city
        World.Scenes.FindObject("corner")?.SetActive(false);

        // only uses the keyboard if no button can be tapped, because the screen is covered then
        var actionNumber = buttons.Count == 0 ? 0 : random.Next(18);
        switch (actionNumber)
        {
            case 0 or 1:
            case < 5 when Pages.HasPopupOpen:
                Press(Key.Escape, PickRandom([2, 150]));
                break;
            case 2 when IsCityIdle:
                HelperCity.GoToBuilding(PickRandom(City.BuildingsView).GetBuildingType(), enterBuildingDirectly: random.Next(3) == 0);
                break;
            case 3 when IsCityIdle:
                HelperCore.GoToMap();
                break;
            case 4 when IsCityIdle:
                HubTasksController.OpenBoard(PickRandom([HubTasksTab.TASKS, HubTasksTab.SEASON_TASKS]));
                break;
            case 5 when IsBackInCity && !Player.isVisitingCity:
                RequestAuctionEntry("coast_1");
                RunSeconds(3.5f);
                break;
            case 6:
                ReportNewLevel();
                break;
            case 7 or 8 when IsCityIdle && !Player.isVisitingCity && FindFreeLots() is { Length: > 0 } freeLots:
                DragCardToLot(PickRandom(freeLots));
                break;
            case 9 when IsCityIdle:
                World.Scenes.Find<BusCityObjectView>()?.OnTapInteractableObj();
                break;
            case 10 or 11 when IsCityIdle && !Player.isVisitingCity:
                FillMonument();
                break;
            case 12 or 13 when FindNavigationButtons(buttons) is { Count: > 0 } navigationButtons:
                Press(PickRandom(navigationButtons));
                break;
            default:
                PressButtonOfRandomPage(buttons);
                break;
        }
    }

    /// <summary>Lets the game show that the player has reached the current level just now. The server still owes the rewards for it.</summary>
    void ReportNewLevel()
    {
        ChangePlayer(static player => player.owedLevels.levels = [player.playerStatus.level], alsoInGame: false);
        Send(new TriggerLevelUpFeedback(Player.playerStatus.level, Player.playerStatus.level - 1, []));
    }

    static LotView[] FindFreeLots() => Array.FindAll(City.LotsView, static lot => !lot.LotIsInUse());

    /// <summary>Returns the buttons of the top bar, and the "go" buttons that lead to a goal.</summary>
    List<Button> FindNavigationButtons(List<Button> buttons) => buttons.FindAll(button =>
        button.Object.Name == "go" || button.Rect.WorldBounds.Centre.Y > World.Ui.ScreenSizeInPixels.Y * 0.88f);

    /// <summary>First chooses a page at random, because the city has far more buttons than a page above it.</summary>
    void PressButtonOfRandomPage(List<Button> buttons)
    {
        var buttonsByPage = buttons.GroupBy(static button => button.Object.GetInParents<UIBasePage>()).ToArray();
        if (buttonsByPage.Length > 0)
            Press(PickRandom([.. PickRandom(buttonsByPage)]));
    }

    /// <summary>Opens the build menu of a lot, and drags the card of a building to the lot. The menu may close before the card is dropped.</summary>
    void DragCardToLot(LotView lot)
    {
        lot.OnTapLot();
        RunSteps(PickRandom([30, 120]));
        var cards = World.Scenes.FindAll<BaseDraggableBuildingButton>();
        if (cards.Count == 0)
            return;

        var cardPosition = PickRandom(cards).Rect.WorldBounds.Centre;
        var lotPosition = World.Cameras.WorldToScreen(lot.GetCenterPosition());
        var wayToLot = new Vector2(lotPosition.X, lotPosition.Y) - cardPosition;

        // before the card is dropped, the menu stays open, closes completely, or only begins to close
        Action closeMenu = GoBack, beginToCloseMenu = () => Press(Key.Escape, stepsAfterwards: 2);
        var beforeDrop = PickRandom<Action?>([null, closeMenu, beginToCloseMenu]);
        Drag(cardPosition, wayToLot, beforeRelease: beforeDrop);
    }

    /// <summary>Places an item in the first incomplete monument for which the player has one.</summary>
    void FillMonument()
    {
        foreach (var monument in City.StatueBuildingsView.Where(static view => view.GetBuildingStatus() == BuildingStatus.BROKEN))
        {
            var collection = GameData.Collections.GetCollectionSaveByCollectionId(monument.GetSettingBuildingId()!);
            var slot = collection is null ? null : FindFillableSlot(collection);
            if (slot is null)
                continue;

            // places the item on the server first, and then also in the game's own data
            WaitForTask(GameData.Collections.AddItemCollection(collection!.collectionId, slot.slotNumber, isBigFive: true));
            collection.placedItemsSlot = [.. collection.placedItemsSlot.Union([slot.slotNumber])];

            // when the city's page opens, the monument shows the change
            Send(new TriggerChangePage(CityPages.Main));
            return;
        }
    }

    /// <summary>Returns an empty slot for whose item the player has one in the storage; null if there is none.</summary>
    static CollectionSlotData? FindFillableSlot(CollectionSaveData collection) => Array.Find(collection.slotsData, slot =>
        !collection.SlotItemHasPlaced(slot.slotNumber) && Player.playerInventory.itemsData.Exists(item => item.itemConfigId == slot.itemConfigId));
}

public sealed class RandomNavigationMiddleTests() : RandomNavigationTest(SamplePlayerProgress.Middle);

public sealed class RandomNavigationFullTests() : RandomNavigationTest(SamplePlayerProgress.Full);
