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
        var pins = GetContainer<RuntimePlayerMapGameplaysPinsScriptable>().Data;
        var firstPin = pins.gameplayPins[0];
        AssertBecomesMet(new WatiRequirementGameplayPin { mapPinType = firstPin.gameplayPinData.mapPinType }, () => pins.SetSelectedPin(firstPin));
        pins.ResetSelectedPin();
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    void TestLevelAndMoney()
    {
        var levelFive = new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "5" };
        AssertStopsBeingMet(new WaitRequirementsSimple { requerements = [levelFive] }, SetLevelToOne);

        // the player needs the sum of both costs
        var costs = new WaitRequirementCosts
        {
            waitRequerimentCosts =
            [
                new WaitRequirementCustomCost { costData = [Currencies.CreateCost(CurrencyType.SC, 100)] },
                new WaitRequirementAuctionCost { auctionId = CoastAuction.id },
            ],
        };
        AssertStopsBeingMet(costs, static () => Player.playerWallet.Coins = CoastAuction.suggestPrice + 99);
    }

    void TestProgress()
    {
        AssertStopsBeingMet(new WaitRequerimentTutorial { checkTutoriaList = [TutorialStageType.College, TutorialStageType.Gallery] },
            static () => Player.playerTutorials.GetTutorialStageData(TutorialStageType.Gallery).hasComplete = false);
        AssertStopsBeingMet(new WaitRequerimentFreeCostTutorial { checkFreeCostTutoriaList = [TutorialFreeChargeType.CollegeHurryUp] },
            static () => Player.playerTutorials.GetTutorialFreeChargeData(TutorialFreeChargeType.CollegeHurryUp).used = true);
        AssertStopsBeingMet(new WaitRequirementPowerUp { powerUpId = "kick" }, SetLevelToOne);
        AssertStopsBeingMet(new WaitRequirementsRanking(), SetLevelToOne);
        AssertStopsBeingMet(new WaitRequirementTasks { taskConfigType = TaskConfigType.DAILY }, SetLevelToOne);
        AssertStopsBeingMet(new WatiRequirementUnlockedCityVisit(), SetLevelToOne);

        var mission = Player.playerMission;
        mission.goal = 5;
        mission.status = MissionStatus.ONGOING;
        AssertStopsBeingMet(new WatiRequirementMission(), () => mission.status = MissionStatus.ENDED);
        AssertStopsBeingMet(new WaitRequirementChaptersLocked(), () =>
        {
            mission.chapterOrder = 99;
            mission.status = MissionStatus.ENDED;
        });
    }

    void TestLeagueAndAuctionTasks()
    {
        // a league week that has begun, and in which the player can still take part
        var league = GetContainer<RuntimeLeagueScriptable>().Data;
        var now = GameTimeController.GetServerCurrentTime();
        league.SetPlayerLeague(new());
        league.league.startDate = now.AddDays(-1);
        league.league.lateRegistrationDate = now.AddHours(1);
        league.league.endDate = now.AddDays(1);
        AssertStopsBeingMet(new WaitRequirementLeague(), () => league.league.lateRegistrationDate = now);

        // a single task, which unlocks the second auction of a place
        const int AuctionOrder = 2;
        var allTasks = Player.playerAuctionsBigTasks;
        var tasksOfPlace = allTasks.info[0];
        allTasks.selectedTabBigTasksId = tasksOfPlace.gameplayPinId;
        tasksOfPlace.auctionOrder = AuctionOrder;
        tasksOfPlace.bigTasks = [new()];
        AssertBecomesMet(new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.UNLOCK_AUCTION, order = AuctionOrder },
            () => tasksOfPlace.bigTasks[0].collected = true);
        AssertBecomesMet(new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.COMPLETE, order = AuctionOrder },
            () => tasksOfPlace.auctionOrder++);
        AssertStopsBeingMet(new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.UNLOCKED }, allTasks.info.Clear);
    }

    void TestBuildings()
    {
        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        var buildings = Player.playerCity.buildingsData;
        var upgradingBuilding = GetContainer<RuntimeUpgradingBuildingScriptable>().Data;
        AssertBecomesMet(new WaitRequirementBuildingSelected { buildingType = BuildingType.DEPOSIT }, () => City.SetSelectedBuilding(storage, true));
        AssertBecomesMet(new WaitRequirementBuildingUpgrade(), () => upgradingBuilding.SetSelectedSaveBuilding(storage.buildingSaveData));

        var upgradableBuilding = buildings.Find(static building =>
            building.HasMinorsLevels() && !building.IsMaxLevel() && !building.FullMinorLevels(minorIncreased: 0))!;
        upgradingBuilding.SetSelectedSaveBuilding(upgradableBuilding);
        AssertBecomesMet(new WaitRequirementBuildingUpgrade { type = WaitRequirementBuildingUpgrade.Type.CAN_BUY_MAJOR_LEVELS },
            () => upgradableBuilding.minorLevel = int.MaxValue);

        var affordableRentHouse = new WaitBuildingRequirements
        {
            buildingTargetId = new() { buildingTargetType = BuildingTargetType.RENT_HOUSE },
            buildingChecksRequerimentsBase = [new BuildingCheckRequirements(), new BuildingCheckInitialCost()],
        };
        AssertStopsBeingMet(affordableRentHouse, SpendAllCoins);
        AssertBecomesMet(new WaitRequirementFreeLot(), () => RemoveBuildings(BuildingType.RENT_HOUSE));
        AssertStopsBeingMet(new WaitRequirementSquareStatueComplete(), Player.playerCity.statueSquareData.Clear);
        AssertStopsBeingMet(new WaitRequirementEmptySquareStatue(), () => RemoveBuildings(BuildingType.STATUE_SQUARE));
        AssertStopsBeingMet(new WaitRequirementStatue(), static () =>
        {
            foreach (var collection in GetContainer<RuntimeCollectionsScriptable>().CurrentData.collectionsSaveData)
                collection.timesCompleted = 0;
        });

        void RemoveBuildings(BuildingType type) => buildings.RemoveAll(building => building.buildingType == type);
    }

    void TestWorkshops()
    {
        AssertBecomesMet(new WaitRequirementPawnshop { slots = [1] }, static () =>
        {
            foreach (var slot in GetContainer<RuntimePawnshopScriptable>().Data.playerPawnshop!.pawnshopSlots!)
                slot.item = null;
        });
        AssertStopsBeingMet(new WaitRequirementSlotManagerData(), static () => GetContainer<RuntimeCollegeScriptable>().Data.slots[0].item = StoredItems[0]);
    }

    void TestAuctions()
    {
        AssertStopsBeingMet(new WaitRequirementAuctionFTUE { auctionFtueType = AuctionFTUE.SECOND_AUCTION_FTUE }, SpendAllCoins);

        // these two requirements are met only once for each auction or unit, so nothing has to change before the second check
        var gameplay = GetContainer<RuntimeGameplayScriptable>().Data;
        gameplay.selectedAuction = CoastAuction;
        gameplay.hasEntered = true;
        gameplay.auctionUnitsData = new();
        AssertStopsBeingMet(new WaitRequirementsAuction { gameplayTypeList = [GameplayType.CLASSIC] }, change: static () => { });
        gameplay.auctionUnitModels = [new ClassicAuctionUnitModel([new() { ftueItem = true }], null!, 0)];
        AssertStopsBeingMet(new WatiRequirementAuctionUnit(), change: static () => { });

        AssertBecomesMet(new WaitRequirementHaul { minItems = 1 }, static () => GetContainer<RuntimeHaulScriptable>().Data.allItems.Add(StoredItems[0]));
    }

    void TestItems()
    {
        var collectionItem = StoredItems.Find(static item => item is { state: ItemState.NORMAL } && item.Definition.HasCollection())!;
        var validators = CreateValidatorsFor(collectionItem);
        Assert.All(validators, validator => Assert.True(validator.ItemIsValid(collectionItem), validator.GetType().Name));
        Assert.False(new ItemConfigIdValidator { itemTargetType = ItemTargetType.ANY_ITEM }.ItemIsValid(collectionItem));

        var vehicleFrame = StoredItems.Find(static item => item.GetFrameType() == FrameType.VEHICLE)!;
        var frameValidator = new ItemFrameTypeValidator { itemFrameTypeList = [FrameType.VEHICLE] };
        Assert.True(frameValidator.ItemIsValid(vehicleFrame));
        Assert.False(frameValidator.ItemIsValid(collectionItem));

        AssertStopsBeingMet(new WaitRequirementsInventory { minItems = 1, validatorList = validators },
            () => StoredItems.RemoveAll(item => item.itemConfigId == collectionItem.itemConfigId));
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
        AssertStopsBeingMet(new WaitRequirementPage { currentPageState = CityPages.Main, checkHasPopupOpen = true },
            static () => Pages.popupStack.Push("window"));
        AssertStopsBeingMet(new WaitRequirementPopup { popupName = "window" }, static () => Pages.popupStack.Clear());
        AssertBecomesMet(new WaitRequirementSubPage { currentSubPage = "part" }, static () => Pages.currentSubPage = "part");
        AssertBecomesMet(new WaitRequirementGameEvent { gameEventName = typeof(TriggerNetworthIgnoreTutorial).FullName! },
            static () => Send(new TriggerNetworthIgnoreTutorial()));
    }

    /// <summary>Tests the requirements that wait until the popup of another feature is closed.</summary>
    void TestPopupsOfOtherFeatures()
    {
        AssertStopsBeingMet(new WaitLevelUp(), static () => GetContainer<RuntimeLevelUpScriptable>().Data.SetLevelUp(new(51, 50, [])));
        AssertStopsBeingMet(new WaitNetworthUp(), static () => GetContainer<RuntimeNetworthLevelUpScriptable>().Data.SetLevelUp(new(2, 1)));
        AssertStopsBeingMet(new WaitInGameReview(), static () => GetContainer<RuntimeGameReviewScriptable>().Data.gameReviewIsOpen = true);

        var tasks = GetContainer<RuntimeHubTasksScriptable>().Data;
        tasks.currentPinnedToast = ToastNotificationType.MISSIONS;
        AssertStopsBeingMet(new WaitRequirementPinnedToast { toastNotificationType = ToastNotificationType.MISSIONS },
            () => tasks.currentPinnedToast = ToastNotificationType.TASKS);

        AssertStopsBeingMet(new WatiRequirementUnlockedCollection(), static () => RuntimeCollectionScriptableData.globalCollectionPageIsOpen = true);
        RuntimeCollectionScriptableData.globalCollectionPageIsOpen = false;
    }
}
