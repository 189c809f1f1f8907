namespace Vantor.RuntimeData;

/// <summary>The auction that is being played, from the choice on the map to the return to the city.</summary>
public class RuntimeGameplayData
{
    // --- set for trying things out; off in normal play
    public bool autoWin, autoLose, autoKickBots, skipCollect, markAllItemsAsNew;
    public List<RuntimeItemData> forcedItems = [];
    public string forcedSceneId = "";

    /// <summary>The way in which every lock is opened; -1 leaves it to chance.</summary>
    public int forceAuctionAnimations = -1;

    /// <summary>The player only walks through the units.</summary>
    public bool viewMode;

    /// <summary>A staff tool has started it.</summary>
    public bool playingThroughTool;

    // --- how it was entered
    public bool hasDiscount, enableScout;

    /// <summary>The currency's name; empty when the entry had no price.</summary>
    public string paymentCurrency = "";
    public AuctionEntryCostsData? currentEntranceCosts;
    public SettingsAuctionData selectedAuction = new();

    /// <summary>From the entry to the return: who only reads an offer has selected it, but is still at home.</summary>
    public bool hasEntered;
    public string sceneId = "";
    public Task<Scene?>? sceneTask;

    /// <summary>The request for the lot; true once it lies in <see cref="auctionUnitsData"/>.</summary>
    public Task<bool>? requestTask;
    public AuctionUnitsData? auctionUnitsData;

    // --- what a tutorial may hold back
    public bool cannotOpenAuction, forceBidAuction, skipInspectInitialAnimation;

    // --- how it goes
    public DateTime auctionStartTime;
    public int currentUnitIndex, totalItemsInspected;
    public Dictionary<string, int> powerUpsUsed = [];
    public int gainedExperience;
    public bool finishedPositioningItems, seeingPlayerKickedView, botUsedKick, usedKickRetry, isUsingPowerUp, isLeavingAuction;

    /// <summary>Finds of an earlier day came home without the player, and he hasn't read it yet.</summary>
    public bool owesNews;

    /// <summary>Where the bidding opens, unit by unit.</summary>
    public List<int> initialValues = [];
    public List<GameplayUnitModel> auctionUnitModels = [];
    public BidderPlayer? bidderPlayer;
    public BidderBot[] bidderBots = [];
    public AuctioneerBase? auctioneer;
    public AuctionAutoCameraController? autoCameraController;

    /// <summary>The highest bid for each unit, and in it for each rival.</summary>
    public List<List<int>> maxBidForBots = [];
    public List<string> botNames = [];
    public BotMoodData[] botsMoodData = [];
    public CharacterData[] characterData = [];
    public IGameplayStrategy? gameplayStrategy;
    public GuessThePriceRewardData? guessThePriceReward;
    public NextBidderSystem? nextBidderSystem;
    public AuctionCollectResults? auctionCollectResults;

    /// <summary>What whoever plays the auction at his level learns by that alone.</summary>
    public int BaseExperience => selectedAuction.GetBaseExperience(Containers.Get<RuntimePlayerDataScriptable>().Data.playerStatus.level);

    /// <summary>The player comes after all rivals.</summary>
    public int GetPlayerIndex() => gameplayStrategy?.HasBots() == false ? 0 : bidderBots.Length;

    public Bidder GetBidder(int index) => index == GetPlayerIndex() ? bidderPlayer! : bidderBots[index];

    public GameplayUnitModel GetCurrentUnit() => auctionUnitModels[currentUnitIndex];

    /// <summary>What each one has earned, the best first; the player stands before others who earned as much.</summary>
    public List<BidderResultInfo> GetBidderResults()
    {
        var player = GetPlayerIndex();
        var results = Enumerable.Range(0, player + 1).Select(index => new BidderResultInfo { bidderIndex = index, isPlayer = index == player }).ToList();
        foreach (var unit in auctionUnitModels)
            if (unit.GetBuyer() is >= 0 and var buyer && buyer <= player)
                results[buyer].profit += unit.GetProfit();
        results.Sort(SortProfit);
        return results;
    }

    public static int SortProfit(BidderResultInfo one, BidderResultInfo other) =>
        other.profit != one.profit ? other.profit.CompareTo(one.profit) : other.isPlayer.CompareTo(one.isPlayer);

    public BidderResultInfo? GetPlayerResult() => GetBidderResults().Find(static result => result.isPlayer);

    public void AddPowerUpUsed(string powerUpId) => powerUpsUsed[powerUpId] = powerUpsUsed.GetValueOrDefault(powerUpId) + 1;

    public int GetTotalPowerUpsUsed() => powerUpsUsed.Values.Sum();

    public int GetTotalPowerUpsUsedOfTypes(IEnumerable<string> powerUpIds) => powerUpIds.Sum(id => powerUpsUsed.GetValueOrDefault(id));

    /// <summary>Begins to load the place in which the auction is held.</summary>
    public void InstantiateAuctionScene()
    {
        sceneId = forcedSceneId.Length > 0 ? forcedSceneId : RandomUtils.GetRandomFromList(selectedAuction.sceneIds);
        sceneTask = SceneLoader.CreateAuctionScene(sceneId);
    }
}

/// <summary>What one bidder has earned in an auction.</summary>
public class BidderResultInfo
{
    public bool isPlayer;
    public int profit;
    public int bidderIndex;
}

public class RuntimeGameplayScriptable : RuntimeScriptable<RuntimeGameplayData>;

/// <summary>What the parts of a classic auction know of each other.</summary>
public class ClassicAuctionData
{
    public ClassicAuctionGameplayView? gameplayView;
}

public class RuntimeClassicAuctionScriptable : RuntimeScriptable<ClassicAuctionData>;
