namespace Vantor;

/// <summary>Sets up an auction with the storage units that the server has sent, and runs it until the player is back in the city.</summary>
public partial class AuctionGenerator : Component
{
    public const string AUCTION_SCENE_OBJECT_NAME = "AuctionScene";

    const string TutorialAuction = "auction1_ftue", StaffPin = "TOOL";

    static readonly ExpressionType[]
        rivalExpressions = [ExpressionType.NEUTRAL, ExpressionType.HAPPY, ExpressionType.THOUGHTFUL, ExpressionType.ANGRY],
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
        try
        {
            if (await SetUpAuction(isFromMap))
                return;
        }
        catch (Exception) when (IsDestroyed)
        {
            // does nothing else, because the whole game was restarted while the auction was set up
            return;
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            Log.Exception(failure, $"auction \"{Gameplay.selectedAuction.id}\"");
            KeepOrForgetPaidEntry(Gameplay.selectedAuction.id);
        }

        if (!IsDestroyed)
            AuctionEntryErrorHandler.LeaveFailedAuction(Gameplay, returnsToMap: isFromMap && !GuidedTutorial.IsPlayingOrHasStagesLeft).Forget();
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

    /// <returns>False if the server has sent no storage units for this auction.</returns>
    async Task<bool> SetUpAuction(bool isFromMap)
    {
        haulScriptable.Value.ResetScriptable();
        haulScriptable.Value.Initialize(haulShopScriptable.Value, inventoryScriptable.Value);

        // resets these values before waiting for the storage units, because tutorials read them while the request is running
        Gameplay.currentUnitIndex = Gameplay.totalItemsInspected = 0;
        Gameplay.powerUpsUsed = [];
        Gameplay.botUsedKick = Gameplay.usedKickRetry = Gameplay.isUsingPowerUp = Gameplay.seeingPlayerKickedView = false;
        if (await GetAuctionUnits() is not { } unitsData)
            return false;

        if (isFromMap && WorldMap.Current.LastSelectedPin is { } pin)
            Send(new OnGetAuction(pin, Gameplay.selectedAuction, unitsData));
        WorldMap.Current.DeselectPin();
        auctionUnitsData = unitsData;
        Gameplay.gameplayStrategy = Gameplay.selectedAuction.gameplayType switch
        {
            GameplayType.BIG_5 => new Big5GameplayStrategy(),
            GameplayType.GUESS_THE_PRICE => new GuessThePriceGameplayStrategy(),
            _ => new ClassicAuctionGameplayStrategy(),
        };
        Gameplay.guessThePriceReward = unitsData.guessThePriceReward;
        var items = SetupRuntimeItems(unitsData);
        Gameplay.botNames = [.. unitsData.units[0].bids.Keys];
        await SetupBotsCharacterData();
        if (AuctionPlaces.GetPlace(Gameplay.sceneId).HasWaitingBidders)
            WaitingBidders.AddToScene(Object, AuctionPlaces.GetPlace(Gameplay.sceneId),
                Gameplay.characterData.Select(static one => one.characterType)).Forget();
        Gameplay.maxBidForBots = unitsData.units.ConvertAll(unit => Gameplay.botNames.ConvertAll(name => unit.bids.GetValueOrDefault(name)));
        Gameplay.initialValues = unitsData.units.ConvertAll(static unit => unit.initialValue);
        playerScriptable.Value.Data.playerGameplayData.SetAuctionData([unitsData.auctionCooldown]);
        MarkFTUEItem(items);
        spawnedItems = new ItemSpawner().SpawnItemsForAllUnits(items, Gameplay.selectedAuction.maxTrashItems,
            Gameplay.selectedAuction.ratioOfBoxedItems, itemSpawnParent);
        spawnedItems.ForEach(static views => views.Initialize(HighlightFXParticle.Template, ScanFXAnimator.Template, HighlightFXParticle.Template));
        Gameplay.auctionUnitModels = [.. items.Select((unit, index) => Gameplay.gameplayStrategy.CreateUnitModel(unit, spawnedItems[index], index))];
        Gameplay.autoCameraController = new(auctionSpaces, initialCamera, Gameplay.auctionUnitModels);
        collectController.Initialize(Gameplay.autoCameraController);
        gameplayController = createGameplayController();
        if (!Gameplay.viewMode)
            StartSavingReport();
        StartRoutine(ExecuteAuctionFlow());
        return true;
    }

    /// <summary>Returns the storage units that the map has already requested, or requests them now. Returns null if the server sends none.</summary>
    async Task<AuctionUnitsData?> GetAuctionUnits()
    {
        if (Gameplay.requestTask is { } request)
        {
            Gameplay.requestTask = null;
            var unitsData = await request ? Gameplay.auctionUnitsData : null;
            Gameplay.auctionUnitsData = null;
            return unitsData is { units.Count: > 0 } ? unitsData : null;
        }

        var auction = Gameplay.selectedAuction.id;

        // the request names the pin on the map that offers the auction. Without such a pin, only staff can enter the auction, with a special pin id
        var pin = auction == TutorialAuction ? TutorialAuction
            : GameData.MapPinSettings.gameplayPinsData.Find(place => place.HasAuction(auction))?.id ?? StaffPin;
        var answer = await AuctionRequests.GetAuction(auction, pin,
            HelperCore.GetCurrentTutorial(), Gameplay.hasDiscount, Gameplay.paymentCurrency, Gameplay.playingThroughTool);
        Gameplay.playingThroughTool = false;
        return answer is { isSuccess: true, Result.units.Count: > 0 } ? answer.Result : null;
    }

    List<List<RuntimeItemData>> SetupRuntimeItems(AuctionUnitsData unitsData)
    {
        foreach (var (index, forcedItem) in Gameplay.forcedItems.Index())
            if (Gameplay.selectedAuction.gameplayType == GameplayType.GUESS_THE_PRICE)
                unitsData.units.ElementAtOrDefault(index)?.items[0] = forcedItem;
            else if (index < unitsData.units[0].items.Count)
                unitsData.units[0].items[index] = forcedItem;
            else
                unitsData.units[0].items.Add(forcedItem);
        foreach (var unit in unitsData.units)
        {
            itemsScriptable.Value.AdjustItemsReferences(unit.items);
            foreach (var item in unit.boxed is null ? [] : unit.items)
                item.isPackedInBox = unit.boxed!.Contains(item.playerItemId);
            if (Gameplay.markAllItemsAsNew)
                foreach (var item in unit.items.Where(static item => !item.isTrash && !item.isBox))
                    item.isNew = true;
        }

        return unitsData.units.ConvertAll(static unit => unit.items);
    }

    async Task SetupBotsCharacterData()
    {
        Gameplay.botsMoodData = [.. Gameplay.botNames.Select(_ => ChooseMood())];
        Gameplay.characterData = await Task.WhenAll(Gameplay.botNames.Select((name, index) =>
            HelperCharacter.GetCharacterData(ChooseCharacter(name, index), Gameplay.botsMoodData[index].type, CharacterSize.HALF,
                Gameplay.selectedAuction.gameplayType == GameplayType.DUTCH ? dutchRivalExpressions : rivalExpressions)));
    }

    BotMoodData ChooseMood() => RandomUtils.GetRandomFromDistribution(botSettings.Value.Data.moods.ConvertAll(static mood => (mood, mood.chanceToSelect)));

    CharacterType ChooseCharacter(string name, int index)
    {
        var settings = characterSettings.Value.Data;
        if (!Enum.TryParse<CharacterType>(name, out var character))
            Log.Error($"Not found character: {name}");
        else if (settings.CheckCharacterBidderBot(character))
            return character;
        return settings.GetCharacterBidderBotByIndex(index);
    }

    /// <summary>Marks the item that the current tutorial is about.</summary>
    static void MarkFTUEItem(List<List<RuntimeItemData>> units)
    {
        var tutorial = HelperCore.GetCurrentTutorial();
        var values = GameData.TutorialSettings.tutorialValues;
        Predicate<RuntimeItemData>? isTutorialItem = tutorial switch
        {
            TutorialStageType.FirstAuction or TutorialStageType.Haul => item => item.itemConfigId == values.firstAuctionFtueItem
                || item.itemConfigId == values.secondAuctionFtueItem,
            TutorialStageType.Collections => static item => item.itemConfig is null || item.Definition.HasCollection(),
            TutorialStageType.Inspect => static item => !item.isBox && !item.isTrash,
            _ => null,
        };
        if (isTutorialItem is not null && units.ConvertAll(unit => unit.FindAll(isTutorialItem)).Find(static found => found.Count > 0) is { } found)
            (tutorial is TutorialStageType.FirstAuction or TutorialStageType.Haul ? found[0] : RandomUtils.GetRandomFromList(found)).ftueItem = true;
    }
}
