using Tests.Game.City;
using Vantor.Tutorial.Requirements;

namespace Tests.Game.Tutorial;

/// <summary>Tests each type of condition for which a tutorial can wait, before and after a change that it must notice.</summary>
public sealed class TutorialRequirementTests() : CityGameTest(SamplePlayerProgress.Full)
{
    /// <summary>These requirements have tests of their own, with the tutorials that use them.</summary>
    static readonly Type[] untestedRequirements = [typeof(WaitRequirementNoLoadingScreen), typeof(WaitRequirementPageOpened),
        typeof(WaitRequirementFreeCity), typeof(WaitRequirementAuctionId), typeof(WaitRequirementNewPowerUp)];

    readonly HashSet<Type> testedRequirements = [];

    /// <summary>Checks that a requirement isn't met at first, but after the change.</summary>
    void AssertBecomesMet(WaitRequirementsBase requirement, Action change) => AssertChanges(requirement, isMetBefore: false, change);

    /// <summary>Checks that a requirement is met at first, but not after the change.</summary>
    void AssertStopsBeingMet(WaitRequirementsBase requirement, Action change) => AssertChanges(requirement, isMetBefore: true, change);

    /// <summary>Checks that a requirement is met at its first check, but not at the second one, although nothing else has changed.</summary>
    void AssertIsMetOnlyAtFirstCheck(WaitRequirementsBase requirement) => AssertStopsBeingMet(requirement, change: static () => { });

    /// <summary>Also checks the inverted requirement. Afterwards, the player has the same level and the same coins again.</summary>
    void AssertChanges(WaitRequirementsBase requirement, bool isMetBefore, Action change)
    {
        var level = Player.playerStatus.level;
        var coins = Player.playerWallet.Coins;
        var name = requirement.GetType().Name;

        requirement.Initialize(new() { waitRequirements = [requirement] });
        Assert.True(requirement.CheckRequirement() == isMetBefore, $"{name} before the change");
        change();
        Assert.True(requirement.CheckRequirement() != isMetBefore, $"{name} after the change");
        requirement.invertRequirement = true;
        Assert.True(requirement.CheckRequirement() == isMetBefore, $"{name} inverted");

        Player.playerStatus.level = level;
        Player.playerWallet.Coins = coins;
        testedRequirements.Add(requirement.GetType());
    }

    static void SetLevelToOne() => Player.playerStatus.level = 1;

    static void SpendAllCoins() => Player.playerWallet.Coins = 0;

    static T GetContainer<T>() where T : BaseScriptableObject => GameData.Get<T>();

    static List<RuntimeItemData> StoredItems => Player.playerInventory.itemsData;

    static SettingsAuctionData CoastAuction => GetContainer<DatabaseAuctionsScriptable>().GetAuctionById("coast_1")!;

    [Fact]
    public void Each_tutorial_requirement_notices_when_its_condition_changes()
    {
        // the game starts only once for all requirements, because that takes long
        StartInCity();

        // this requirement repeats a request to the server, and is met when one has succeeded
        var requestRequirement = new WaitAsyncRequirement { tryRequestTime = 0.1f };
        Assert.False(requestRequirement.CheckRequirement());
        RunUntil(requestRequirement.CheckRequirement);

        TestMapPin();
        TestLevelAndMoney();
        TestProgress();
        TestLeagueAndAuctionTasks();
        TestBuildings();
        TestWorkshops();
        TestAuctions();
        TestItems();
        TestPages();
        TestPopupsOfOtherFeatures();

        // without the collections building, the request can't succeed, so the requirement must not be met any more
        Player.playerCity.buildingsData.RemoveAll(static building => building.buildingType == BuildingType.COLLECTION);

        // the first check still returns the result of the last request, and starts the next one
        Assert.True(requestRequirement.CheckRequirement());
        for (var step = 0; step < 60; step++)
        {
            StepWorld();
            Assert.False(requestRequirement.CheckRequirement());
        }

        // no requirement may be forgotten in this test
        testedRequirements.Add(requestRequirement.GetType());
        Assert.Empty(ImplementationFinder.FindImplementations<WaitRequirementsBase>().Except(testedRequirements).Except(untestedRequirements));
    }

    void TestMapPin()
    {
        var navigation = PageRoute.OpenPageAndWaitUntilLoaded(MapPageNames.Map);
        RunUntil(() => navigation.IsCompleted);

        // met when a pin of this type is selected
        var pins = GetContainer<RuntimePlayerMapGameplaysPinsScriptable>().Data;
        var firstPin = pins.gameplayPins[0];
        AssertBecomesMet(new WatiRequirementGameplayPin { mapPinType = firstPin.gameplayPinData.mapPinType }, () => pins.SetSelectedPin(firstPin));

        pins.ResetSelectedPin();
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    void TestLevelAndMoney()
    {
        // met from level 5 on
        var levelFive = new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "5" };
        AssertStopsBeingMet(new WaitRequirementsSimple { requerements = [levelFive] }, SetLevelToOne);

        // met if the player can pay the sum of both costs; after the change, one coin is missing
        const int FirstCost = 100;
        var costs = new WaitRequirementCosts
        {
            waitRequerimentCosts =
            [
                new WaitRequirementCustomCost { costData = [Currencies.CreateCost(CurrencyType.SC, FirstCost)] },
                new WaitRequirementAuctionCost { auctionId = CoastAuction.id },
            ],
        };
        AssertStopsBeingMet(costs, static () => Player.playerWallet.Coins = FirstCost + CoastAuction.suggestPrice - 1);
    }

    void TestProgress()
    {
        // met if both tutorials are completed
        AssertStopsBeingMet(new WaitRequerimentTutorial { checkTutoriaList = [TutorialStageType.College, TutorialStageType.Gallery] },
            static () => Player.playerTutorials.GetTutorialStageData(TutorialStageType.Gallery).hasComplete = false);

        // met while the player can still use this feature once free of charge
        AssertStopsBeingMet(new WaitRequerimentFreeCostTutorial { checkFreeCostTutoriaList = [TutorialFreeChargeType.CollegeHurryUp] },
            static () => Player.playerTutorials.GetTutorialFreeChargeData(TutorialFreeChargeType.CollegeHurryUp).used = true);

        // these four are met if the player's level is high enough for the feature
        AssertStopsBeingMet(new WaitRequirementPowerUp { powerUpId = "kick" }, SetLevelToOne);
        AssertStopsBeingMet(new WaitRequirementsRanking(), SetLevelToOne);
        AssertStopsBeingMet(new WaitRequirementTasks { taskConfigType = TaskConfigType.DAILY }, SetLevelToOne);
        AssertStopsBeingMet(new WatiRequirementUnlockedCityVisit(), SetLevelToOne);

        // met while the mission is in progress
        var mission = Player.playerMission;
        mission.goal = 5;
        mission.status = MissionStatus.ONGOING;
        AssertStopsBeingMet(new WatiRequirementMission(), () => mission.status = MissionStatus.ENDED);

        // met while any chapter of missions is locked; after the change, the player is beyond the last chapter
        AssertStopsBeingMet(new WaitRequirementChaptersLocked(), () =>
        {
            mission.chapterOrder = 99;
            mission.status = MissionStatus.ENDED;
        });
    }

    void TestLeagueAndAuctionTasks()
    {
        // met while the player can join the current league week, which is possible for one more hour here
        var league = GetContainer<RuntimeLeagueScriptable>().Data;
        var now = GameTimeController.GetServerCurrentTime();
        league.SetPlayerLeague(new());
        league.league.startDate = now.AddDays(-1);
        league.league.lateRegistrationDate = now.AddHours(1);
        league.league.endDate = now.AddDays(1);
        AssertStopsBeingMet(new WaitRequirementLeague(), () => league.league.lateRegistrationDate = now);

        // the tasks of a place on the map unlock its auctions; here, a single task unlocks the second auction
        const int AuctionOrder = 2;
        var allTasks = Player.playerAuctionsBigTasks;
        var tasksOfPlace = allTasks.info[0];
        allTasks.selectedTabBigTasksId = tasksOfPlace.gameplayPinId;
        tasksOfPlace.auctionOrder = AuctionOrder;
        tasksOfPlace.bigTasks = [new()];

        // met when the reward of this task is collected
        AssertBecomesMet(new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.UNLOCK_AUCTION, order = AuctionOrder },
            () => tasksOfPlace.bigTasks[0].collected = true);

        // met when the tasks for this auction have been replaced by those for the next one
        AssertBecomesMet(new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.COMPLETE, order = AuctionOrder },
            () => tasksOfPlace.auctionOrder++);

        // met while these tasks are unlocked, which isn't the case without any tasks
        AssertStopsBeingMet(new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.UNLOCKED }, allTasks.info.Clear);
    }

    void TestBuildings()
    {
        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        var buildings = Player.playerCity.buildingsData;
        var upgradingBuilding = GetContainer<RuntimeUpgradingBuildingScriptable>().Data;

        // met when the storage is selected
        AssertBecomesMet(new WaitRequirementBuildingSelected { buildingType = BuildingType.DEPOSIT },
            () => City.SetSelectedBuilding(storage, changeCityStatus: true));

        // met when a building is selected for an upgrade, and the player can pay for its next level
        AssertBecomesMet(new WaitRequirementBuildingUpgrade(), () => upgradingBuilding.SetSelectedSaveBuilding(storage.buildingSaveData));

        // met when the building has all its minor levels, after which the player can buy the next major level
        var upgradableBuilding = buildings.Find(static building =>
            building.HasMinorsLevels() && !building.IsMaxLevel() && !building.FullMinorLevels(minorIncreased: 0))!;
        upgradingBuilding.SetSelectedSaveBuilding(upgradableBuilding);
        AssertBecomesMet(new WaitRequirementBuildingUpgrade { type = WaitRequirementBuildingUpgrade.Type.CAN_BUY_MAJOR_LEVELS },
            () => upgradableBuilding.minorLevel = int.MaxValue);

        // met if the player can build a rent house and pay for it
        var affordableRentHouse = new WaitBuildingRequirements
        {
            buildingTargetId = new() { buildingTargetType = BuildingTargetType.RENT_HOUSE },
            buildingChecksRequerimentsBase = [new BuildingCheckRequirements(), new BuildingCheckInitialCost()],
        };
        AssertStopsBeingMet(affordableRentHouse, SpendAllCoins);

        // met if any lot is free, which is only the case without the rent houses
        AssertBecomesMet(new WaitRequirementFreeLot(), () => RemoveBuildings(BuildingType.RENT_HOUSE));

        // met if there is a statue on each square; the change removes all statues
        AssertStopsBeingMet(new WaitRequirementSquareStatueComplete(), Player.playerCity.statueSquareData.Clear);

        // met if there is a square without a statue; the change removes the squares, too
        AssertStopsBeingMet(new WaitRequirementEmptySquareStatue(), () => RemoveBuildings(BuildingType.STATUE_SQUARE));

        // met if the player has completed a collection whose statue stands on no square yet
        AssertStopsBeingMet(new WaitRequirementStatue(), static () =>
        {
            foreach (var collection in GetContainer<RuntimeCollectionsScriptable>().CurrentData.collectionsSaveData)
                collection.timesCompleted = 0;
        });

        void RemoveBuildings(BuildingType type) => buildings.RemoveAll(building => building.buildingType == type);
    }

    void TestWorkshops()
    {
        // met when the slot with the number 1 is empty in the pawnshop; the change empties all slots
        AssertBecomesMet(new WaitRequirementPawnshop { slots = [1] }, static () =>
        {
            foreach (var slot in GetContainer<RuntimePawnshopScriptable>().Data.playerPawnshop!.pawnshopSlots!)
                slot.item = null;
        });

        // by default, this requirement is about the college; it is met while all slots there are empty
        AssertStopsBeingMet(new WaitRequirementSlotManagerData(), static () => GetContainer<RuntimeCollegeScriptable>().Data.slots[0].item = StoredItems[0]);
    }

    void TestAuctions()
    {
        // met if the player has enough coins to win the second auction
        AssertStopsBeingMet(new WaitRequirementAuctionFTUE { auctionFtueType = AuctionFTUE.SECOND_AUCTION_FTUE }, SpendAllCoins);

        // met only at the first check after the player has entered an auction
        var gameplay = GetContainer<RuntimeGameplayScriptable>().Data;
        gameplay.selectedAuction = CoastAuction;
        gameplay.hasEntered = true;
        gameplay.auctionUnitsData = new();
        AssertIsMetOnlyAtFirstCheck(new WaitRequirementsAuction { gameplayTypeList = [GameplayType.CLASSIC] });

        // met only at the first check of each unit that contains an item for the tutorial; no item has to be visible
        gameplay.auctionUnitModels = [new ClassicAuctionUnitModel([new() { ftueItem = true }], itemViews: null!, unitIndex: 0)];
        AssertIsMetOnlyAtFirstCheck(new WatiRequirementAuctionUnit());

        // met when the player has won an item in the auction
        AssertBecomesMet(new WaitRequirementHaul { minItems = 1 }, static () => GetContainer<RuntimeHaulScriptable>().Data.allItems.Add(StoredItems[0]));
    }

    void TestItems()
    {
        // each validator must accept the item for which it was created
        var collectionItem = StoredItems.Find(static item => item is { state: ItemState.NORMAL } && item.Definition.HasCollection())!;
        var validators = CreateValidatorsFor(collectionItem);
        Assert.All(validators, validator => Assert.True(validator.ItemIsValid(collectionItem), validator.GetType().Name));

        // with this target type, the validator accepts no item at all
        Assert.False(new ItemConfigIdValidator { itemTargetType = ItemTargetType.ANY_ITEM }.ItemIsValid(collectionItem));

        // the validator for frames must only accept the frame
        var vehicleFrame = StoredItems.Find(static item => item.GetFrameType() == FrameType.VEHICLE)!;
        var frameValidator = new ItemFrameTypeValidator { itemFrameTypeList = [FrameType.VEHICLE] };
        Assert.True(frameValidator.ItemIsValid(vehicleFrame));
        Assert.False(frameValidator.ItemIsValid(collectionItem));

        // met if the player owns an item that all these validators accept
        AssertStopsBeingMet(new WaitRequirementsInventory { minItems = 1, validatorList = validators },
            () => StoredItems.RemoveAll(item => item.itemConfigId == collectionItem.itemConfigId));

        // two similar requirements: the player owns an item that belongs to a collection, or one that can be placed there now
        var itemsBefore = StoredItems.ToArray();
        AssertStopsBeingMet(new WaitRequirementCollection(), StoredItems.Clear);
        StoredItems.AddRange(itemsBefore);
        AssertStopsBeingMet(new WatiRequirementCollection { itemTargetType = ItemTargetType.ANY_ITEM }, StoredItems.Clear);
    }

    /// <summary>Creates a validator of each type that accepts this item, except for the one that only accepts frames.</summary>
    static List<ItemValidatorBase> CreateValidatorsFor(RuntimeItemData item) =>
    [
        new StateItemValidator { itemStatesList = [item.state] },
        new CollectionItemValidator(),
        new ItemTypeValidator { itemTypeList = [item.Definition.itemType] },
        new ItemConfigIdValidator { itemTargetType = ItemTargetType.LOCAL_ITEM, itemConfigIdList = [item.itemConfigId] },
        new AppraisalStatusItemValidator { appraisalStatusList = [item.appraisalStatus] },
    ];

    void TestPages()
    {
        // each requirement is met while the page, popup or part of a page with this name is open
        AssertStopsBeingMet(new WaitRequirementPage { currentPageState = CityPages.Main, checkHasPopupOpen = true },
            static () => Pages.popupStack.Push("window"));
        AssertStopsBeingMet(new WaitRequirementPopup { popupName = "window" }, static () => Pages.popupStack.Clear());
        AssertBecomesMet(new WaitRequirementSubPage { currentSubPage = "part" }, static () => Pages.currentSubPage = "part");

        // met when this event has been sent
        AssertBecomesMet(new WaitRequirementGameEvent { gameEventName = typeof(TriggerNetworthIgnoreTutorial).FullName! },
            static () => Send(new TriggerNetworthIgnoreTutorial()));
    }

    /// <summary>Tests the requirements that wait until the popup of another feature is closed.</summary>
    void TestPopupsOfOtherFeatures()
    {
        // met while no popup about a new level is waiting
        AssertStopsBeingMet(new WaitLevelUp(),
            static () => GetContainer<RuntimeLevelUpScriptable>().Data.SetLevelUp(new(newLevel: 51, oldLevel: 50, [])));
        AssertStopsBeingMet(new WaitNetworthUp(),
            static () => GetContainer<RuntimeNetworthLevelUpScriptable>().Data.SetLevelUp(new(newLevel: 2, oldLevel: 1)));

        // met while the popup about rating the game is closed
        AssertStopsBeingMet(new WaitInGameReview(), static () => GetContainer<RuntimeGameReviewScriptable>().Data.gameReviewIsOpen = true);

        // met while the notice board shows a mission as its pinned goal
        var tasks = GetContainer<RuntimeHubTasksScriptable>().Data;
        tasks.currentPinnedToast = ToastNotificationType.MISSIONS;
        AssertStopsBeingMet(new WaitRequirementPinnedToast { toastNotificationType = ToastNotificationType.MISSIONS },
            () => tasks.currentPinnedToast = ToastNotificationType.TASKS);

        // met while the popup about new collections is closed
        AssertStopsBeingMet(new WatiRequirementUnlockedCollection(), static () => RuntimeCollectionScriptableData.globalCollectionPageIsOpen = true);
        RuntimeCollectionScriptableData.globalCollectionPageIsOpen = false;
    }
}
