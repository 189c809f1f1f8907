using Tests.Game.City;
using Vantor.Tutorial.Requirements;

namespace Tests.Game.Tutorial;

/// <summary>Tests each type of condition for which a tutorial can wait, before and after a change that it must notice.</summary>
public sealed class RequirementTests() : CityGameTest(SampleProgress.Full)
{
    static readonly Type[] ofTheGuideItself = [typeof(WaitRequirementNoLoadingScreen), typeof(WaitRequirementNewVisit),
        typeof(WaitRequirementFreeCity), typeof(WaitRequirementAuctionId), typeof(WaitRequirementNewPowerUp)];

    readonly HashSet<Type> asked = [];

    void Ask(WaitRequirementsBase requirement, bool isMetAtFirst, Action change)
    {
        var (level, coins) = (Player.playerStatus.level, Player.playerWallet.sc);
        requirement.Initialize(new() { waitRequirements = [requirement] });
        Assert.True(requirement.CheckRequirement() == isMetAtFirst, $"{requirement.GetType().Name} at first");
        change();
        Assert.True(requirement.CheckRequirement() != isMetAtFirst, $"{requirement.GetType().Name} after the change");
        requirement.invertRequirement = true;
        Assert.True(requirement.CheckRequirement() == isMetAtFirst, $"{requirement.GetType().Name} inverted");
        (Player.playerStatus.level, Player.playerWallet.sc) = (level, coins);
        asked.Add(requirement.GetType());
    }

    static void SetLevel() => Player.playerStatus.level = 1;

    static void SpendAll() => Player.playerWallet.sc = 0;

    static T Data<T>() where T : BaseScriptableObject => DataContainers.Get<T>();

    [Fact]
    public void Every_requirement_holds_in_one_game_and_fails_in_another()
    {
        StartInCity();
        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        var inventory = Player.playerInventory.itemsData;
        var town = Player.playerCity;
        var gameplay = Data<RuntimeGameplayScriptable>().Data;
        var coast = Data<DatabaseAuctionsScriptable>().GetAuctionById("coast_1")!;

        // tests the condition that sends a request to the server
        var requirement = new WaitAsyncRequirement { tryRequestTime = 0.1f };
        Assert.False(requirement.CheckRequirement());
        RunUntil(requirement.CheckRequirement);
        var navigation = PageRoute.Open(MapPages.Map);
        RunUntil(() => navigation.IsCompleted);
        var pins = Data<RuntimePlayerMapGameplaysPinsScriptable>().Data;
        Ask(new WatiRequirementGameplayPin { mapPinType = pins.gameplayPins[0].gameplayPinData.mapPinType }, false,
            () => pins.SetSelectedPin(pins.gameplayPins[0]));
        pins.ResetSelectedPin();
        GoBack();
        RunUntil(static () => IsCityFree);

        // tests conditions about the player's level and money
        Ask(new WaitRequirementsSimple
        {
            requerements = [new() { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "5" }],
        }, true, SetLevel);
        Ask(new WaitRequirementCosts
        {
            waitRequerimentCosts = [new WaitRequirementCustomCost { costData = [Currencies.CreateCost(CurrencyType.SC, 100)] },
                new WaitRequirementAuctionCost { auctionId = coast.id }],
        }, true, () => Player.playerWallet.sc = coast.suggestPrice + 99);
        Ask(new WaitRequerimentTutorial { checkTutoriaList = [TutorialStageType.College, TutorialStageType.Gallery] }, true,
            static () => Player.playerTutorials.GetTutorialStageData(TutorialStageType.Gallery).hasComplete = false);
        Ask(new WaitRequerimentFreeCostTutorial { checkFreeCostTutoriaList = [TutorialFreeChargeType.CollegeHurryUp] }, true,
            static () => Player.playerTutorials.GetTutorialFreeChargeData(TutorialFreeChargeType.CollegeHurryUp).used = true);
        Ask(new WaitRequirementPowerUp { powerUpId = "kick" }, true, SetLevel);
        Ask(new WaitRequirementsRanking(), true, SetLevel);
        Ask(new WaitRequirementTasks { taskConfigType = TaskConfigType.DAILY }, true, SetLevel);
        Ask(new WatiRequirementUnlockedCityVisit(), true, SetLevel);
        (Player.playerMission.goal, Player.playerMission.status) = (5, MissionStatus.ONGOING);
        Ask(new WatiRequirementMission(), true, static () => Player.playerMission.status = MissionStatus.ENDED);
        Ask(new WaitRequirementChaptersLocked(), true,
            static () => (Player.playerMission.chapterOrder, Player.playerMission.status) = (99, MissionStatus.ENDED));
        var (league, now) = (Data<RuntimeLeagueScriptable>().Data, GameTimeController.GetServerCurrentTime());
        league.SetPlayerLeague(new());
        (league.league.startDate, league.league.lateRegistrationDate, league.league.endDate) = (now.AddDays(-1), now.AddHours(1), now.AddDays(1));
        Ask(new WaitRequirementLeague(), true, () => league.league.lateRegistrationDate = now);
        var (tasks, order) = (Player.playerAuctionsBigTasks, 2);
        var great = tasks.info[0];
        (tasks.selectedTabBigTasksId, great.auctionOrder, great.bigTasks) = (great.gameplayPinId, order, [new()]);
        Ask(new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.UNLOCK_AUCTION, order = order }, false, () => great.bigTasks[0].collected = true);
        Ask(new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.COMPLETE, order = order }, false, () => great.auctionOrder++);
        Ask(new WaitRequirementBigTasks { type = WaitRequirementBigTasks.Type.UNLOCKED }, true, tasks.info.Clear);

        // tests conditions about buildings in the city
        Ask(new WaitRequirementBuildingSelected { buildingType = BuildingType.DEPOSIT }, false, () => City.SetSelectedBuilding(storage, true));
        Ask(new WaitRequirementBuildingUpgrade(), false,
            () => Data<RuntimeUpgradingBuildingScriptable>().Data.SetSelectedSaveBuilding(storage.buildingSaveData));
        var house = town.buildingsData.Find(static building => building.HasMinorsLevels() && !building.IsMaxLevel() && !building.FullMinorLevels(0))!;
        Data<RuntimeUpgradingBuildingScriptable>().Data.SetSelectedSaveBuilding(house);
        Ask(new WaitRequirementBuildingUpgrade { type = WaitRequirementBuildingUpgrade.Type.CAN_BUY_MAJOR_LEVELS }, false,
            () => house.minorLevel = int.MaxValue);
        Ask(new WaitBuildingRequirements
        {
            buildingTargetId = new() { buildingTargetType = BuildingTargetType.RENT_HOUSE },
            buildingChecksRequerimentsBase = [new BuildingCheckRequirements(), new BuildingCheckInitialCost()],
        }, true, SpendAll);
        Ask(new WaitRequirementFreeLot(), false, () => town.buildingsData.RemoveAll(static building => building.buildingType == BuildingType.RENT_HOUSE));
        Ask(new WaitRequirementSquareStatueComplete(), true, town.statueSquareData.Clear);
        Ask(new WaitRequirementEmptySquareStatue(), true,
            () => town.buildingsData.RemoveAll(static building => building.buildingType == BuildingType.STATUE_SQUARE));
        Ask(new WaitRequirementStatue(), true,
            static () => Data<RuntimeCollectionsScriptable>().CurrentData.collectionsSaveData.ForEach(static collection => collection.timesCompleted = 0));
        Ask(new WaitRequirementPawnshop { slots = [1] }, false,
            static () => Array.ForEach(Data<RuntimePawnshopScriptable>().Data.playerPawnshop!.pawnshopSlots!, static slot => slot.item = null));
        Ask(new WaitRequirementSlotManagerData(), true, () => Data<RuntimeCollegeScriptable>().Data.slots[0].item = inventory[0]);

        // tests conditions about auctions
        Ask(new WaitRequirementAuctionFTUE { auctionFtueType = AuctionFTUE.SECOND_AUCTION_FTUE }, true, SpendAll);
        (gameplay.selectedAuction, gameplay.hasEntered, gameplay.auctionUnitsData) = (coast, true, new());
        Ask(new WaitRequirementsAuction { gameplayTypeList = [GameplayType.CLASSIC] }, true, static () => { });
        gameplay.auctionUnitModels = [new ClassicAuctionUnitModel([new() { ftueItem = true }], null!, 0)];
        Ask(new WatiRequirementAuctionUnit(), true, static () => { });
        Ask(new WaitRequirementHaul { minItems = 1 }, false, () => Data<RuntimeHaulScriptable>().Data.allItems.Add(inventory[0]));

        // tests conditions about items
        var piece = inventory.Find(static item => item is { state: ItemState.NORMAL } && item.Kind.HasCollection())!;
        ItemValidatorBase[] validators =
        [
            new StateItemValidator { itemStatesList = [ItemState.NORMAL] }, new CollectionItemValidator(),
            new ItemTypeValidator { itemTypeList = [piece.Kind.itemType] },
            new ItemConfigIdValidator { itemTargetType = ItemTargetType.LOCAL_ITEM, itemConfigIdList = [piece.itemConfigId] },
            new AppraisalStatusItemValidator { appraisalStatusList = [piece.appraisalStatus] },
        ];
        Assert.All(validators, validator => Assert.True(validator.ItemIsValid(piece), validator.GetType().Name));
        var frame = inventory.Find(static item => item.GetFrameType() == FrameType.VEHICLE)!;
        Assert.Equal((true, false), (new ItemFrameTypeValidator { itemFrameTypeList = [FrameType.VEHICLE] }.ItemIsValid(frame),
            new ItemFrameTypeValidator { itemFrameTypeList = [FrameType.VEHICLE] }.ItemIsValid(piece)));
        Assert.False(new ItemConfigIdValidator { itemTargetType = ItemTargetType.ANY_ITEM }.ItemIsValid(piece));
        Ask(new WaitRequirementsInventory { minItems = 1, validatorList = [.. validators] }, true,
            () => inventory.RemoveAll(item => item.itemConfigId == piece.itemConfigId));
        var itemsBefore = inventory.ToArray();
        Ask(new WaitRequirementCollection(), true, inventory.Clear);
        inventory.AddRange(itemsBefore);
        Ask(new WatiRequirementCollection { itemTargetType = ItemTargetType.ANY_ITEM }, true, inventory.Clear);

        // tests conditions about open pages and popups
        Ask(new WaitRequirementPage { currentPageState = CityPages.Main, checkHasPopupOpen = true }, true, static () => Pages.popupStack.Push("window"));
        Ask(new WaitRequirementPopup { popupName = "window" }, true, static () => Pages.popupStack.Clear());
        Ask(new WaitRequirementSubPage { currentSubPage = "part" }, false, static () => Pages.currentSubPage = "part");
        Ask(new WaitRequirementGameEvent { gameEventName = "Vantor.Events.TriggerNetworthIgnoreTutorial" }, false,
            static () => Send(new TriggerNetworthIgnoreTutorial()));
        Ask(new WaitLevelUp(), true, static () => Data<RuntimeLevelUpScriptable>().Data.SetLevelUp(new(51, 50, [])));
        Ask(new WaitNetworthUp(), true, static () => Data<RuntimeNetworthLevelUpScriptable>().Data.SetLevelUp(new(2, 1)));
        Ask(new WaitInGameReview(), true, static () => Data<RuntimeGameReviewScriptable>().Data.gameReviewIsOpen = true);
        Ask(new WaitRequirementPinnedToast { toastNotificationType = ToastNotificationType.MISSIONS },
            Data<RuntimeHubTasksScriptable>().Data.currentPinnedToast == ToastNotificationType.MISSIONS, static () =>
            {
                var toasts = Data<RuntimeHubTasksScriptable>().Data;
                toasts.currentPinnedToast = toasts.currentPinnedToast == ToastNotificationType.MISSIONS
                    ? ToastNotificationType.TASKS
                    : ToastNotificationType.MISSIONS;
            });
        Ask(new WatiRequirementUnlockedCollection(), true, static () => RuntimeCollectionScriptableData.globalCollectionPageIsOpen = true);
        RuntimeCollectionScriptableData.globalCollectionPageIsOpen = false;

        // removes the collections building, without which the condition's request can't succeed
        town.buildingsData.RemoveAll(static building => building.buildingType == BuildingType.COLLECTION);
        Assert.True(requirement.CheckRequirement());
        for (var attempt = 0; attempt < 60; attempt++)
        {
            Step();
            Assert.False(requirement.CheckRequirement());
        }
        asked.Add(requirement.GetType());
        Assert.Empty(Kinds.FindTypes<WaitRequirementsBase>().Except(asked).Except(ofTheGuideItself));
    }
}
