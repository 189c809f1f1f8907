namespace Vantor.RuntimeData;

/// <summary>The state of the current auction, from its selection on the map until the return to the city.</summary>
public class RuntimeGameplayData
{
    // --- options for testing, off in normal play
    public bool autoWin, autoLose, autoKickBots, skipCollect, markAllItemsAsNew;
    public List<RuntimeItemData> forcedItems = [];
    public string forcedSceneId = "";

    /// <summary>
    /// The number of the opening animation. It selects the lock's animation and the camera's flight for all storage units; -1 chooses them at random.
    /// </summary>
    public int forceAuctionAnimations = -1;

    /// <summary>True if the player only looks at the storage units, without bidding.</summary>
    public bool viewMode;

    /// <summary>True if a staff tool has started the auction.</summary>
    public bool playingThroughTool;

    // --- the entry
    public bool hasDiscount, enableScout;

    /// <summary>
    /// The name of the currency in which the player pays the entry fee. If it is empty, the player pays the first of the fees that the auction lists.
    /// </summary>
    public string paymentCurrency = "";
    public AuctionEntryCostsData? currentEntranceCosts;
    public SettingsAuctionData selectedAuction = new();

    /// <summary>True from the entry into the auction until the return to the city. False while the player only reads the auction's offer on the map.</summary>
    public bool hasEntered;

    /// <summary>The id of the paid auction that failed to open at the player's last attempt; empty if there is none.</summary>
    public string failedAuctionId = "";
    public string sceneId = "";
    public Task<Scene?>? sceneTask;

    /// <summary>
    /// The request for the auction's storage units. Its result is true if the server has sent them; <see cref="auctionUnitsData"/> then holds them.
    /// </summary>
    public Task<bool>? requestTask;
    public AuctionUnitsData? auctionUnitsData;

    // --- changed by tutorials
    public bool cannotOpenAuction, forceBidAuction, skipInspectInitialAnimation;

    // --- the course of the auction
    public DateTime auctionStartTime;
    public int currentUnitIndex, totalItemsInspected;
    public Dictionary<string, int> powerUpsUsed = [];
    public int gainedExperience;
    public bool finishedPositioningItems, seeingPlayerKickedView, botUsedKick, usedKickRetry, isUsingPowerUp, isLeavingAuction;

    /// <summary>True if items of an earlier auction have arrived in the storage and the player hasn't read the popup about it yet.</summary>
    public bool hasUnreadItemArrival;

    /// <summary>The opening price of each storage unit.</summary>
    public List<int> initialValues = [];
    public List<GameplayUnitModel> auctionUnitModels = [];
    public BidderPlayer? bidderPlayer;
    public BidderBot[] bidderBots = [];
    public AuctioneerBase? auctioneer;
    public AuctionAutoCameraController? autoCameraController;

    /// <summary>The price limits of the rivals: one list for each storage unit, with one limit for each rival.</summary>
    public List<List<int>> maxBidForBots = [];
    public List<string> botNames = [];
    public BotMoodData[] botsMoodData = [];
    public CharacterData[] characterData = [];
    public IGameplayStrategy? gameplayStrategy;
    public GuessThePriceRewardData? guessThePriceReward;
    public NextBidderSystem? nextBidderSystem;
    public AuctionCollectResults? auctionCollectResults;

    /// <summary>The experience that the player gets for this auction before any bonus is added.</summary>
    public int BaseExperience => selectedAuction.GetBaseExperience(GameData.PlayerStatus.level);

    /// <summary>Returns the player's index among the bidders. It is the last one, after all rivals.</summary>
    public int GetPlayerIndex() => gameplayStrategy?.HasBots() == false ? 0 : bidderBots.Length;

    public Bidder GetBidder(int index) => index == GetPlayerIndex() ? bidderPlayer! : bidderBots[index];

    public GameplayUnitModel GetCurrentUnit() => auctionUnitModels[currentUnitIndex];

    /// <summary>Returns the profit of each bidder, the highest first. The player comes before rivals with the same profit.</summary>
    public List<BidderResultInfo> GetBidderResults()
    {
        // the player is the last bidder
        var playerIndex = GetPlayerIndex();
        var results = new List<BidderResultInfo>();
        for (var index = 0; index <= playerIndex; index++)
            results.Add(new() { bidderIndex = index, isPlayer = index == playerIndex });

        foreach (var unit in auctionUnitModels)
        {
            // null if nobody has bought the storage unit. The buyer's index is then -1
            var buyerResult = results.ElementAtOrDefault(unit.GetBuyer());
            if (buyerResult is not null)
                buyerResult.profit += unit.GetProfit();
        }

        results.Sort(SortProfit);
        return results;
    }

    /// <summary>Compares two results for sorting. The higher profit comes first; if both are the same, the player comes first.</summary>
    public static int SortProfit(BidderResultInfo first, BidderResultInfo second)
    {
        var profitOrder = second.profit.CompareTo(first.profit);
        return profitOrder != 0 ? profitOrder : second.isPlayer.CompareTo(first.isPlayer);
    }

    public BidderResultInfo? GetPlayerResult() => GetBidderResults().Find(static result => result.isPlayer);

    public void AddPowerUpUsed(string powerUpId) => powerUpsUsed[powerUpId] = powerUpsUsed.GetValueOrDefault(powerUpId) + 1;

    public int GetTotalPowerUpsUsed() => powerUpsUsed.Values.Sum();

    public int GetTotalPowerUpsUsedOfTypes(IEnumerable<string> powerUpIds) => powerUpIds.Sum(id => powerUpsUsed.GetValueOrDefault(id));

    /// <summary>Starts to load the scene in which the auction takes place.</summary>
    public void InstantiateAuctionScene()
    {
        sceneId = forcedSceneId.Length > 0 ? forcedSceneId : RandomUtils.GetRandomFromList(selectedAuction.sceneIds);
        sceneTask = SceneLoader.CreateAuctionScene(sceneId);
    }
}

/// <summary>The profit of one bidder in an auction.</summary>
public class BidderResultInfo
{
    public bool isPlayer;
    public int profit;
    public int bidderIndex;
}

public class RuntimeGameplayScriptable : RuntimeScriptable<RuntimeGameplayData>;

/// <summary>Holds the view of the current classic auction, so that other components can find it.</summary>
public class ClassicAuctionData
{
    public ClassicAuctionGameplayView? gameplayView;
}

public class RuntimeClassicAuctionScriptable : RuntimeScriptable<ClassicAuctionData>;
