using Tests.Game.City;
using Vantor.Tutorial.Requirements;

namespace Tests.Game.Tutorial;

/// <summary>Tests each type of condition for which a tutorial can wait, before and after a change that it must notice.</summary>
public sealed class TutorialRequirementTests() : CityGameTest(SamplePlayerProgress.Full)
{
    static readonly Type[] untestedRequirements = [typeof(WaitRequirementNoLoadingScreen), typeof(WaitRequirementPageOpened),
        typeof(WaitRequirementFreeCity), typeof(WaitRequirementAuctionId), typeof(WaitRequirementNewPowerUp)];

    readonly HashSet<Type> testedRequirements = [];

    void AssertRequirement(WaitRequirementsBase requirement, bool isMetAtFirst, Action change)
    {
        var level = Player.playerStatus.level;
        var coins = Player.playerWallet.Coins;
        requirement.Initialize(new() { waitRequirements = [requirement] });
        Assert.True(requirement.CheckRequirement() == isMetAtFirst, $"{requirement.GetType().Name} at first");
        change();
        Assert.True(requirement.CheckRequirement() != isMetAtFirst, $"{requirement.GetType().Name} after the change");
        requirement.invertRequirement = true;
        Assert.True(requirement.CheckRequirement() == isMetAtFirst, $"{requirement.GetType().Name} inverted");
        Player.playerStatus.level = level;
        Player.playerWallet.Coins = coins;
        testedRequirements.Add(requirement.GetType());
    }

    static void SetLevelToOne() => Player.playerStatus.level = 1;

    static void SpendAllCoins() => Player.playerWallet.Coins = 0;

    static T GetContainer<T>() where T : BaseScriptableObject => GameData.Get<T>();

    [Fact]
    public void Each_tutorial_requirement_notices_when_its_condition_changes()
    {
        StartInCity();
        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        var inventory = Player.playerInventory.itemsData;
        var town = Player.playerCity;
        var gameplay = GetContainer<RuntimeGameplayScriptable>().Data;
        var coast = GetContainer<DatabaseAuctionsScriptable>().GetAuctionById("coast_1")!;

        // tests the condition that sends a request to the server
        var requirement = new WaitAsyncRequirement { tryRequestTime = 0.1f };
        Assert.False(requirement.CheckRequirement());
        RunUntil(requirement.CheckRequirement);
        var navigation = PageRoute.OpenPageAndWaitUntilLoaded(MapPageNames.Map);
        RunUntil(() => navigation.IsCompleted);
        var pins = GetContainer<RuntimePlayerMapGameplaysPinsScriptable>().Data;
        AssertRequirement(new WatiRequirementGameplayPin { mapPinType = pins.gameplayPins[0].gameplayPinData.mapPinType }, false,
            () => pins.SetSelectedPin(pins.gameplayPins[0]));
        pins.ResetSelectedPin();
        GoBack();
        RunUntil(static () => IsCityIdle);

        // tests conditions about the player's level and money
        AssertRequirement(new WaitRequirementsSimple
        {
            requerements = [new() { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "5" }],
        }, true, SetLevelToOne);
        AssertRequirement(new WaitRequirementCosts
        {
            waitRequerimentCosts = [new WaitRequirementCustomCost { costData = [Currencies.CreateCost(CurrencyType.SC, 100)] },
                new WaitRequirementAuctionCost { auctionId = coast.id }],
        }, true, () => Player.playerWallet.Coins = coast.suggestPrice + 99);
        AssertRequirement(new WaitRequerimentTutorial { checkTutoriaList = [TutorialStageType.College, TutorialStageType.Gallery] }, true,
            static () => Player.playerTutorials.GetTutorialStageData(TutorialStageType.Gallery).hasComplete = false);
        AssertRequirement(new WaitRequerimentFreeCostTutorial { checkFreeCostTutoriaList = [TutorialFreeChargeType.CollegeHurryUp] }, true,
            static () => Player.playerTutorials.GetTutorialFreeChargeData(TutorialFreeChargeType.CollegeHurryUp).used = true);
        AssertRequirement(new WaitRequirementPowerUp { powerUpId = "kick" }, true, SetLevelToOne);
        AssertRequirement(new WaitRequirementsRanking(), true, SetLevelToOne);
        AssertRequirement(new WaitRequirementTasks { taskConfigType = TaskConfigType.DAILY }, true, SetLevelToOne);
        AssertRequirement(new WatiRequirementUnlockedCityVisit(), true, SetLevelToOne);
        Player.playerMission.goal = 5;
        Player.playerMission.status = MissionStatus.ONGOING;
        AssertRequirement(new WatiRequirementMission(), true, static () => Player.playerMission.status = MissionStatus.ENDED);
        AssertRequirement(new WaitRequirementChaptersLocked(), true,
            static () => (Player.playerMission.chapterOrder, Player.playerMission.status) = (99, MissionStatus.ENDED));
        var league = GetContainer<RuntimeLeagueScriptable>().Data;
        var now = GameTimeController.GetServerCurrentTime();
        league.SetPlayerLeague(new());
        (league.league.startDate, league.league.lateRegistrationDate, league.league.endDate) = (now.AddDays(-1), now.AddHours(1), now.AddDays(1));
        AssertRequirement(new WaitRequirementLeague(), true, () => league.league.lateRegistrationDate = now);
        var tasks = Player.playerAuctionsBigTasks;
        var order = 2;
        var great = tasks.info[0];
        tasks.selectedTabBigTasksId = great.gameplayPinId;
        great.auctionOrder = order;
        great.bigTasks = [new()];
        AssertRequirement(new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.UNLOCK_AUCTION, order = order }, false,
            () => great.bigTasks[0].collected = true);
        AssertRequirement(new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.COMPLETE, order = order }, false, () => great.auctionOrder++);
        AssertRequirement(new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.UNLOCKED }, true, tasks.info.Clear);

        // tests conditions about buildings in the city
        AssertRequirement(new WaitRequirementBuildingSelected { buildingType = BuildingType.DEPOSIT }, false, () => City.SetSelectedBuilding(storage, true));
        AssertRequirement(new WaitRequirementBuildingUpgrade(), false,
            () => GetContainer<RuntimeUpgradingBuildingScriptable>().Data.SetSelectedSaveBuilding(storage.buildingSaveData));
        var house = town.buildingsData.Find(static building => building.HasMinorsLevels() && !building.IsMaxLevel() && !building.FullMinorLevels(0))!;
        GetContainer<RuntimeUpgradingBuildingScriptable>().Data.SetSelectedSaveBuilding(house);
        AssertRequirement(new WaitRequirementBuildingUpgrade { type = WaitRequirementBuildingUpgrade.Type.CAN_BUY_MAJOR_LEVELS }, false,
            () => house.minorLevel = int.MaxValue);
        AssertRequirement(new WaitBuildingRequirements
        {
            buildingTargetId = new() { buildingTargetType = BuildingTargetType.RENT_HOUSE },
            buildingChecksRequerimentsBase = [new BuildingCheckRequirements(), new BuildingCheckInitialCost()],
        }, true, SpendAllCoins);
        AssertRequirement(new WaitRequirementFreeLot(), false,
            () => town.buildingsData.RemoveAll(static building => building.buildingType == BuildingType.RENT_HOUSE));
        AssertRequirement(new WaitRequirementSquareStatueComplete(), true, town.statueSquareData.Clear);
        AssertRequirement(new WaitRequirementEmptySquareStatue(), true,
            () => town.buildingsData.RemoveAll(static building => building.buildingType == BuildingType.STATUE_SQUARE));
        AssertRequirement(new WaitRequirementStatue(), true,
            static () => GetContainer<RuntimeCollectionsScriptable>().CurrentData.collectionsSaveData
                .ForEach(static collection => collection.timesCompleted = 0));
        AssertRequirement(new WaitRequirementPawnshop { slots = [1] }, false,
            static () => Array.ForEach(GetContainer<RuntimePawnshopScriptable>().Data.playerPawnshop!.pawnshopSlots!, static slot => slot.item = null));
        AssertRequirement(new WaitRequirementSlotManagerData(), true, () => GetContainer<RuntimeCollegeScriptable>().Data.slots[0].item = inventory[0]);

        // tests conditions about auctions
        AssertRequirement(new WaitRequirementAuctionFTUE { auctionFtueType = AuctionFTUE.SECOND_AUCTION_FTUE }, true, SpendAllCoins);
        gameplay.selectedAuction = coast;
        gameplay.hasEntered = true;
        gameplay.auctionUnitsData = new();
        AssertRequirement(new WaitRequirementsAuction { gameplayTypeList = [GameplayType.CLASSIC] }, true, static () => { });
        gameplay.auctionUnitModels = [new ClassicAuctionUnitModel([new() { ftueItem = true }], null!, 0)];
        AssertRequirement(new WatiRequirementAuctionUnit(), true, static () => { });
        AssertRequirement(new WaitRequirementHaul { minItems = 1 }, false, () => GetContainer<RuntimeHaulScriptable>().Data.allItems.Add(inventory[0]));

        // tests conditions about items
        var piece = inventory.Find(static item => item is { state: ItemState.NORMAL } && item.Definition.HasCollection())!;
        ItemValidatorBase[] validators =
        [
            new StateItemValidator { itemStatesList = [ItemState.NORMAL] }, new CollectionItemValidator(),
            new ItemTypeValidator { itemTypeList = [piece.Definition.itemType] },
            new ItemConfigIdValidator { itemTargetType = ItemTargetType.LOCAL_ITEM, itemConfigIdList = [piece.itemConfigId] },
            new AppraisalStatusItemValidator { appraisalStatusList = [piece.appraisalStatus] },
        ];
        Assert.All(validators, validator => Assert.True(validator.ItemIsValid(piece), validator.GetType().Name));
        var frame = inventory.Find(static item => item.GetFrameType() == FrameType.VEHICLE)!;
        Assert.True(new ItemFrameTypeValidator { itemFrameTypeList = [FrameType.VEHICLE] }.ItemIsValid(frame));
        Assert.False(new ItemFrameTypeValidator { itemFrameTypeList = [FrameType.VEHICLE] }.ItemIsValid(piece));
        Assert.False(new ItemConfigIdValidator { itemTargetType = ItemTargetType.ANY_ITEM }.ItemIsValid(piece));
        AssertRequirement(new WaitRequirementsInventory { minItems = 1, validatorList = [.. validators] }, true,
            () => inventory.RemoveAll(item => item.itemConfigId == piece.itemConfigId));
        var itemsBefore = inventory.ToArray();
        AssertRequirement(new WaitRequirementCollection(), true, inventory.Clear);
        inventory.AddRange(itemsBefore);
        AssertRequirement(new WatiRequirementCollection { itemTargetType = ItemTargetType.ANY_ITEM }, true, inventory.Clear);

        // tests conditions about open pages and popups
        AssertRequirement(new WaitRequirementPage { currentPageState = CityPages.Main, checkHasPopupOpen = true }, true,
            static () => Pages.popupStack.Push("window"));
        AssertRequirement(new WaitRequirementPopup { popupName = "window" }, true, static () => Pages.popupStack.Clear());
        AssertRequirement(new WaitRequirementSubPage { currentSubPage = "part" }, false, static () => Pages.currentSubPage = "part");
        AssertRequirement(new WaitRequirementGameEvent { gameEventName = "Vantor.Events.TriggerNetworthIgnoreTutorial" }, false,
            static () => Send(new TriggerNetworthIgnoreTutorial()));
        AssertRequirement(new WaitLevelUp(), true, static () => GetContainer<RuntimeLevelUpScriptable>().Data.SetLevelUp(new(51, 50, [])));
        AssertRequirement(new WaitNetworthUp(), true, static () => GetContainer<RuntimeNetworthLevelUpScriptable>().Data.SetLevelUp(new(2, 1)));
        AssertRequirement(new WaitInGameReview(), true, static () => GetContainer<RuntimeGameReviewScriptable>().Data.gameReviewIsOpen = true);
        AssertRequirement(new WaitRequirementPinnedToast { toastNotificationType = ToastNotificationType.MISSIONS },
            GetContainer<RuntimeHubTasksScriptable>().Data.currentPinnedToast == ToastNotificationType.MISSIONS, static () =>
            {
                var toasts = GetContainer<RuntimeHubTasksScriptable>().Data;
                toasts.currentPinnedToast = toasts.currentPinnedToast == ToastNotificationType.MISSIONS
                    ? ToastNotificationType.TASKS
                    : ToastNotificationType.MISSIONS;
            });
        AssertRequirement(new WatiRequirementUnlockedCollection(), true, static () => RuntimeCollectionScriptableData.globalCollectionPageIsOpen = true);
        RuntimeCollectionScriptableData.globalCollectionPageIsOpen = false;

        // removes the collections building, without which the condition's request can't succeed
        town.buildingsData.RemoveAll(static building => building.buildingType == BuildingType.COLLECTION);
        Assert.True(requirement.CheckRequirement());
        for (var attempt = 0; attempt < 60; attempt++)
        {
            StepWorld();
            Assert.False(requirement.CheckRequirement());
        }

        testedRequirements.Add(requirement.GetType());
        Assert.Empty(ImplementationFinder.FindImplementations<WaitRequirementsBase>().Except(testedRequirements).Except(untestedRequirements));
    }
}
