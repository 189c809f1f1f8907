namespace Vantor;

/// <summary>Sets up an auction with the storage units that the server has sent, and runs it until the player is back in the city.</summary>
public partial class AuctionGenerator : Component
{
    public const string AUCTION_SCENE_OBJECT_NAME = "AuctionScene";

    const string TutorialAuction = "auction1_ftue", StaffPin = "TOOL";

    static readonly ExpressionType[]
        rivalExpressions = [ExpressionType.NEUTRAL, ExpressionType.HAPPY, ExpressionType.THOUGHTFUL, ExpressionType.ANGRY, ExpressionType.SURPRISED],
        dutchRivalExpressions = [.. rivalExpressions, ExpressionType.SLEEPY, ExpressionType.COLD,
            ExpressionType.HOT_1, ExpressionType.HOT_2, ExpressionType.HOT_3];

    public AddressableScriptableReference<RuntimePlayerDataScriptable> playerScriptable = new();
    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();
    public AddressableScriptableReference<RuntimeHaulScriptable> haulScriptable = new();
    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> haulShopScriptable = new();
    public AddressableScriptableReference<RuntimePlayerInventoryScriptable> inventoryScriptable = new();
    public AddressableScriptableReference<DatabaseItemsScriptable> itemsScriptable = new();
    public AddressableScriptableReference<SettingsBidderBotScriptable> botSettings = new();
    public AddressableScriptableReference<SettingsCharactersScriptable> characterSettings = new();

    public AuctionCollectController collectController = null!;
    public SceneObject itemSpawnParent = null!;
    public List<AuctionSpaceView> auctionSpaces = [];
    public SceneObject? initialCamera;

    /// <summary>The parent of the screens for bidding and collecting. It is hidden before the results appear.</summary>
    public CanvasGroup auctionScreens = null!;

    /// <summary>Creates the controller and the view for the selected kind of auction.</summary>
    public Func<GameplayController> createGameplayController = null!;

    AuctionUnitsData auctionUnitsData = new();
    List<AsyncItemViewList> spawnedItems = [];
    GameplayController gameplayController = null!;
    readonly Listeners listeners = new();

    /// <summary>True from the arrival of the auction's storage units until the auction's result is sent.</summary>
    public bool IsAuctionRunning { get; private set; }

    /// <summary>True if the player is in an auction whose result hasn't been sent yet.</summary>
    public static bool IsAnyAuctionRunning => World.Current.Scenes.Find<AuctionGenerator>() is { IsAuctionRunning: true };

    RuntimeGameplayData Gameplay => gameplayScriptable.Value.Data;

    protected override void OnStarted() => EnterAuction().Forget();

    protected override void OnDestroyed()
    {
        StopSavingReport();
        foreach (var character in Gameplay.characterData)
            character.DisposeAssets();
        Gameplay.characterData = [];
    }

    /// <summary>Sets up the auction. If anything fails, the player returns to the city instead of waiting in front of a loading screen.</summary>
    async Task EnterAuction()
    {
        var isFromMap = Gameplay.requestTask is not null;
        Gameplay.hasEntered = true;
        var hasStarted = await TrySetUpAuction(isFromMap);
        if (hasStarted || IsDestroyed)
            return;

        var returnsToMap = isFromMap && !GuidedTutorial.IsPlayingOrHasStagesLeft;
        AuctionEntryErrorHandler.LeaveFailedAuction(Gameplay, returnsToMap).Forget();
    }

    /// <summary>Returns true if the auction has started.</summary>
    async Task<bool> TrySetUpAuction(bool isFromMap)
    {
        try
        {
            return await SetUpAuction(isFromMap);
        }
        catch (Exception) when (IsDestroyed)
        {
            // the whole game was restarted meanwhile, so this failure doesn't matter
            return false;
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            Log.Exception(failure, $"auction \"{Gameplay.selectedAuction.id}\"");
            KeepOrForgetPaidEntry(Gameplay.selectedAuction.id);
            return false;
        }
    }

    /// <summary>Lets the player enter again for free after a paid auction has failed to open. The server then sends the same storage units. If the auction
    /// fails with them again, the next entry is a new one, with other storage units. Otherwise the player could never enter this auction.</summary>
    void KeepOrForgetPaidEntry(string auctionId)
    {
        var hasFailedAgain = Gameplay.failedAuctionId == auctionId;
        if (hasFailedAgain)
            AuctionRequests.ForgetPaidEntry(auctionId);
        Gameplay.failedAuctionId = hasFailedAgain ? "" : auctionId;
    }

    /// <summary>Loads the storage units and the rivals, and starts the auction. Returns false if the server has sent no storage units.</summary>
    async Task<bool> SetUpAuction(bool isFromMap)
    {
        haulScriptable.Value.ResetScriptable();
        haulScriptable.Value.Initialize(haulShopScriptable.Value, inventoryScriptable.Value);

        // must happen before waiting for the storage units, because tutorials read these values while the request is running
        ResetValuesOfPreviousAuction();
        var unitsData = await GetAuctionUnits();
        if (unitsData is null)
            return false;

        if (isFromMap && WorldMap.Current.LastSelectedPin is { } pin)
            Send(new OnGetAuction(pin, Gameplay.selectedAuction, unitsData));
        WorldMap.Current.DeselectPin();

        auctionUnitsData = unitsData;
        Gameplay.gameplayStrategy = CreateGameplayStrategy(Gameplay.selectedAuction.gameplayType);
        Gameplay.guessThePriceReward = unitsData.guessThePriceReward;
        var itemsOfUnits = SetupRuntimeItems(unitsData);

        Gameplay.botNames = [.. unitsData.units[0].bids.Keys];
        await SetupBotsCharacterData();
        ShowWaitingBidders();

        // for each storage unit, how much each rival would pay at most; in the order of botNames
        Gameplay.maxBidForBots = unitsData.units.ConvertAll(unit => Gameplay.botNames.ConvertAll(name => unit.bids.GetValueOrDefault(name)));
        Gameplay.initialValues = unitsData.units.ConvertAll(static unit => unit.initialValue);

        playerScriptable.Value.Data.playerGameplayData.SetAuctionData([unitsData.auctionCooldown]);
        MarkFTUEItem(itemsOfUnits);
        CreateUnits(itemsOfUnits);

        gameplayController = createGameplayController();
        if (!Gameplay.viewMode)
            StartSavingReport();
        StartRoutine(ExecuteAuctionFlow());
        return true;
    }

    void ResetValuesOfPreviousAuction()
    {
        Gameplay.currentUnitIndex = Gameplay.totalItemsInspected = 0;
        Gameplay.powerUpsUsed = [];
        Gameplay.botUsedKick = Gameplay.usedKickRetry = Gameplay.isUsingPowerUp = Gameplay.seeingPlayerKickedView = false;
    }

    static IGameplayStrategy CreateGameplayStrategy(GameplayType gameplayType) => gameplayType switch
    {
        GameplayType.BIG_5 => new Big5GameplayStrategy(),
        GameplayType.GUESS_THE_PRICE => new GuessThePriceGameplayStrategy(),
        _ => new ClassicAuctionGameplayStrategy(),
    };

    /// <summary>Places the rivals in front of the storage units, if this place shows them there.</summary>
    void ShowWaitingBidders()
    {
        var place = AuctionPlaces.GetPlace(Gameplay.sceneId);
        if (place.HasWaitingBidders)
            WaitingBidders.AddToScene(Object, place, Gameplay.characterData.Select(static character => character.characterType)).Forget();
    }

    /// <summary>Creates the storage units, and the camera that moves from one to the next.</summary>
    void CreateUnits(List<List<RuntimeItemData>> itemsOfUnits)
    {
        StartSpawningItems(itemsOfUnits);

        List<GameplayUnitModel> units = [];
        foreach (var (index, items) in itemsOfUnits.Index())
            units.Add(Gameplay.gameplayStrategy!.CreateUnitModel(items, spawnedItems[index], index));
        Gameplay.auctionUnitModels = units;

        Gameplay.autoCameraController = new(auctionSpaces, initialCamera, units);
        collectController.Initialize(Gameplay.autoCameraController);
    }

    /// <summary>Starts to create the 3D objects of all items.</summary>
    void StartSpawningItems(List<List<RuntimeItemData>> itemsOfUnits)
    {
        var auction = Gameplay.selectedAuction;
        spawnedItems = new ItemSpawner().SpawnItemsForAllUnits(itemsOfUnits, auction.maxTrashItems, auction.ratioOfBoxedItems, itemSpawnParent);

        // items that the player doesn't know have the same highlight as items of collections, but in another colour
        var highlight = HighlightFXParticle.Template;
        foreach (var unitItems in spawnedItems)
            unitItems.Initialize(highlightEffect: highlight, scanEffect: ScanFXAnimator.Template, unknownItemEffect: highlight);
    }

    /// <summary>Returns the storage units that the map has already requested, or requests them now. Returns null if the server sends none.</summary>
    async Task<AuctionUnitsData?> GetAuctionUnits()
    {
        var mapRequest = Gameplay.requestTask;
        var unitsData = mapRequest is null ? await RequestUnits() : await TakeRequestedUnits(mapRequest);
        return unitsData is { units.Count: > 0 } ? unitsData : null;
    }

    /// <summary>Waits for the request that the map has sent, and returns its storage units. Returns null if the request fails.</summary>
    async Task<AuctionUnitsData?> TakeRequestedUnits(Task<bool> mapRequest)
    {
        Gameplay.requestTask = null;
        var isSuccess = await mapRequest;
        var unitsData = isSuccess ? Gameplay.auctionUnitsData : null;
        Gameplay.auctionUnitsData = null;
        return unitsData;
    }

    async Task<AuctionUnitsData?> RequestUnits()
    {
        var auctionId = Gameplay.selectedAuction.id;
        var result = await AuctionRequests.GetAuction(auctionId, FindPinId(auctionId),
            HelperCore.GetCurrentTutorial(), Gameplay.hasDiscount, Gameplay.paymentCurrency, Gameplay.playingThroughTool);
        Gameplay.playingThroughTool = false;
        return result.TryGetResponse(out var response) ? response : null;
    }

    /// <summary>Returns the id of the pin on the map that offers an auction. If there is none, returns a special id with which only staff can enter.</summary>
    static string FindPinId(string auctionId)
    {
        // the tutorial's auction isn't on the map. It is entered with its own id instead of a pin's
        if (auctionId == TutorialAuction)
            return TutorialAuction;

        var pin = GameData.MapPinSettings.gameplayPinsData.Find(pin => pin.HasAuction(auctionId));
        return pin?.id ?? StaffPin;
    }

    /// <summary>Completes the data of the items that the server has sent, and returns one list of items for each storage unit.</summary>
    List<List<RuntimeItemData>> SetupRuntimeItems(AuctionUnitsData unitsData)
    {
        AddForcedItems(unitsData.units);
        foreach (var unit in unitsData.units)
        {
            // links the items to the settings of their kind
            itemsScriptable.Value.AdjustItemsReferences(unit.items);
            MarkPackedItems(unit);
            if (Gameplay.markAllItemsAsNew)
                MarkAsNew(unit.items);
        }

        return unitsData.units.ConvertAll(static unit => unit.items);
    }

    /// <summary>Marks the items that the server has packed in boxes.</summary>
    static void MarkPackedItems(AuctionUnitData unit)
    {
        if (unit.boxed is { } boxedItemIds)
            unit.items.ForEach(item => item.isPackedInBox = boxedItemIds.Contains(item.playerItemId));
    }

    static void MarkAsNew(List<RuntimeItemData> items)
    {
        foreach (var item in items)
            if (!item.isTrash && !item.isBox)
                item.isNew = true;
    }

    /// <summary>Adds the items that a tester has chosen. They replace those that the server has sent.</summary>
    void AddForcedItems(List<AuctionUnitData> units)
    {
        var forcedItems = Gameplay.forcedItems;
        if (Gameplay.selectedAuction.gameplayType == GameplayType.GUESS_THE_PRICE)
        {
            // each storage unit of a price quiz has a single item
            foreach (var (unit, forcedItem) in units.Zip(forcedItems))
                unit.items[0] = forcedItem;
            return;
        }

        var itemsOfFirstUnit = units[0].items;
        foreach (var (index, forcedItem) in forcedItems.Index())
            if (index < itemsOfFirstUnit.Count)
                itemsOfFirstUnit[index] = forcedItem;
            else
                itemsOfFirstUnit.Add(forcedItem);
    }

    /// <summary>Chooses a mood for each rival, and loads the rivals' pictures and voices.</summary>
    async Task SetupBotsCharacterData()
    {
        Gameplay.botsMoodData = [.. Gameplay.botNames.Select(_ => ChooseMood())];

        var expressions = Gameplay.selectedAuction.gameplayType == GameplayType.DUTCH ? dutchRivalExpressions : rivalExpressions;
        Gameplay.characterData = await Task.WhenAll(Gameplay.botNames.Select((name, index) =>
            HelperCharacter.GetCharacterData(ChooseCharacter(name, index), Gameplay.botsMoodData[index].type, CharacterSize.HALF, expressions)));
    }

    BotMoodData ChooseMood() => RandomUtils.GetRandomFromDistribution(botSettings.Value.Data.moods.ConvertAll(static mood => (mood, mood.chanceToSelect)));

    /// <summary>Returns the character with a rival's name. If no rival can look like that, returns one by the rival's index.</summary>
    CharacterType ChooseCharacter(string name, int index)
    {
        var settings = characterSettings.Value.Data;
        var isKnown = Enum.TryParse<CharacterType>(name, out var character);
        if (!isKnown)
            Log.Error($"Not found character: {name}");
        return isKnown && settings.CheckCharacterBidderBot(character) ? character : settings.GetCharacterBidderBotByIndex(index);
    }

    /// <summary>Marks the item that the current tutorial is about, in the first storage unit that has a suitable one.</summary>
    static void MarkFTUEItem(List<List<RuntimeItemData>> itemsOfUnits)
    {
        var tutorial = HelperCore.GetCurrentTutorial();
        var isSuitable = GetTutorialItemCondition(tutorial);
        if (isSuitable is null)
            return;

        var itemsOfFirstSuitableUnit = itemsOfUnits.Find(items => items.Exists(isSuitable));
        if (itemsOfFirstSuitableUnit is null)
            return;

        var suitableItems = itemsOfFirstSuitableUnit.FindAll(isSuitable);
        var isAboutCertainItem = tutorial is TutorialStageType.FirstAuction or TutorialStageType.Haul;
        var tutorialItem = isAboutCertainItem ? suitableItems[0] : RandomUtils.GetRandomFromList(suitableItems);
        tutorialItem.ftueItem = true;
    }

    /// <summary>Returns which items a tutorial can be about, or null if it isn't about an item.</summary>
    static Predicate<RuntimeItemData>? GetTutorialItemCondition(TutorialStageType tutorial)
    {
        var values = GameData.TutorialSettings.tutorialValues;
        return tutorial switch
        {
            TutorialStageType.FirstAuction or TutorialStageType.Haul =>
                item => item.itemConfigId == values.firstAuctionFtueItem || item.itemConfigId == values.secondAuctionFtueItem,
            // an item whose kind isn't in the settings counts, too
            TutorialStageType.Collections => static item => item.itemConfig is null || item.Definition.HasCollection(),
            TutorialStageType.Inspect => static item => !item.isBox && !item.isTrash,
            _ => null,
        };
    }
}
