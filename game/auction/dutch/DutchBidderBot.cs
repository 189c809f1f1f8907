namespace Vantor;

/// <summary>A rival in a Dutch auction, in which the price falls. The rival's face shows how close the price is to the rival's price limit.</summary>
public class DutchBidderBot : BidderBot
{
    const float SecondsToBidAfterPass = 0.1f;

    readonly List<ReactionTime> reactionTimes = [];

    /// <summary>The index of the reaction that the rival's face shows; -1 before the first one.</summary>
    int currentReaction = -1;

    public AddressableScriptableReference<SettingsDutchAuctionGameplayScriptable> settingsDutch = new();

    List<BotReactionData> Reactions => settingsDutch.Value.Data.botReactions;

    public override void Initialize(int bidderIndex, ClassicAuctionUnitModel auctionUnitModel, int maxBid, CharacterData characterData)
    {
        base.Initialize(bidderIndex, auctionUnitModel, maxBid, characterData);
        SetupReactions();
    }

    /// <summary>Plans when this rival's face changes while the price falls to the rival's limit. The faces get more and more eager.</summary>
    void SetupReactions()
    {
        currentReaction = -1;
        reactionTimes.Clear();
        if (Reactions.Count == 0)
            return;

        // this rival bids when the price has fallen to the limit, which is a progress of 1
        var bidTime = DrawBidTime();
        var reactionEnd = 0f;
        foreach (var (index, reaction) in Reactions.Index())
        {
            reactionEnd += reaction.timePercentage;
            var progressAtEnd = reactionEnd / bidTime;
            reactionTimes.Add(new(index, progressAtEnd));
        }
    }

    /// <summary>Draws how long it takes until this rival bids. This is a random moment during a random reaction.</summary>
    float DrawBidTime()
    {
        // each reaction has its own probability that the rival bids during it
        var bidProbabilities = Reactions.Select(static (reaction, index) => (index, reaction.chanceOfBid));
        var reactionDuringBid = RandomUtils.GetRandomFromDistribution([.. bidProbabilities]);

        var reactionStart = Reactions.Take(reactionDuringBid).Sum(static reaction => reaction.timePercentage);
        var reactionDuration = Reactions[reactionDuringBid].timePercentage;
        var bidTime = reactionStart + World.Random.NextSingle() * reactionDuration;

        // never 0, because the caller divides by this time
        return MathF.Max(0.001f, bidTime);
    }

    protected override void OnAuctionNextBidAnnounced(OnAuctionNextBidAnnounced e)
    {
        base.OnAuctionNextBidAnnounced(e);
        if (!kicked)
            UpdateCurrentReaction(e.value);
    }

    /// <summary>Changes this rival's face if a new price leads to another reaction. Eager rivals also say something.</summary>
    void UpdateCurrentReaction(int value)
    {
        if (reactionTimes.Count == 0)
            return;

        var reaction = FindReaction(value);
        if (reaction == currentReaction)
            return;

        currentReaction = reaction;
        var isEager = Reactions[reaction].chanceOfBid > 0;
        if (isEager && !playerPassed)
            PlayEagerVoice();

        // the reactions of a Dutch auction are numbered, beginning with DUTCH_0
        var shownReaction = BidderReactionTrigger.DUTCH_0 + reaction;
        Send(new TriggerSetBidderReaction(bidderIndex, shownReaction, doShake: isEager));
    }

    /// <summary>Returns the index of the reaction to a price. It depends on how far the price has fallen towards this rival's limit.</summary>
    int FindReaction(int price)
    {
        var progress = GetProgress(price);
        var currentIndex = reactionTimes.FindIndex(reaction => reaction.ProgressAtEnd >= progress);
        var lastIndex = reactionTimes.Count - 1;
        return currentIndex >= 0 ? currentIndex : lastIndex;
    }

    /// <summary>Returns how far the price has fallen: 0 at the opening price, 1 at this rival's price limit.</summary>
    float GetProgress(int price)
    {
        var openingPrice = auctionUnitModel!.initialBidValue;
        var fallUntilLimit = openingPrice - GetMaxBid();
        var fallSoFar = openingPrice - price;
        return fallUntilLimit == 0 ? 0 : Math.Clamp((float)fallSoFar / fallUntilLimit, 0, 1);
    }

    void PlayEagerVoice()
    {
        var voice = characterData?.GetAudio(CharacterInteractionType.BID_PLAYER_NOT_BID)?.audioAsset.GetResult();
        if (voice is not null)
            Send(new TriggerNpcAudio(new NpcAudioData { npcAudioClip = voice }));
    }

    protected override void OnAuctionBid(OnAuctionBid e)
    {
        base.OnAuctionBid(e);
        Send(new TriggerSetBidderReaction(bidderIndex, BidderReactionTrigger.NONE, doShake: false));
    }

    protected override float GetSecondsToBid() => playerPassed ? SecondsToBidAfterPass : settingsDutch.Value.Data.secondsToChangeValue * 0.5f;

    readonly record struct ReactionTime(int reactionIndex, float maxValue)
    {
        /// <summary>How far the price has fallen when this reaction ends: 0 at the opening price, 1 at the rival's price limit. Can exceed 1.</summary>
        public float ProgressAtEnd => maxValue;
    }
}
