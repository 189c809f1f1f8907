namespace Vantor;

/// <summary>A rival in a Dutch auction, in which the price falls. The rival's face shows how close the price is to the rival's price limit.</summary>
public class DutchBidderBot : BidderBot
{
    const float SecondsToBidAfterPass = 0.1f;

    readonly List<ReactionTime> reactionTimes = [];
    int currentReaction = -1;

    public AddressableScriptableReference<SettingsDutchAuctionGameplayScriptable> settingsDutch = new();

    List<BotReactionData> Reactions => settingsDutch.Value.Data.botReactions;

    public override void Initialize(int bidderIndex, ClassicAuctionUnitModel auctionUnitModel, int maxBid, CharacterData characterData)
    {
        base.Initialize(bidderIndex, auctionUnitModel, maxBid, characterData);
        SetupReactions();
    }

    /// <summary>Plans at which prices this rival's face changes. The faces get more eager as the price approaches the rival's price limit.</summary>
    void SetupReactions()
    {
        currentReaction = -1;
        reactionTimes.Clear();
        if (Reactions.Count == 0)
            return;

        var biddingReaction = RandomUtils.GetRandomFromDistribution([.. Reactions.Select(static (reaction, index) => (index, reaction.chanceOfBid))]);
        var timeUntilBid = Reactions.Take(biddingReaction).Sum(static reaction => reaction.timePercentage)
            + World.Random.NextSingle() * Reactions[biddingReaction].timePercentage;
        var timeSum = 0f;
        foreach (var (index, reaction) in Reactions.Index())
            reactionTimes.Add(new(index, (timeSum += reaction.timePercentage) / MathF.Max(0.001f, timeUntilBid)));
    }

    protected override void OnAuctionNextBidAnnounced(OnAuctionNextBidAnnounced e)
    {
        base.OnAuctionNextBidAnnounced(e);
        if (!kicked)
            UpdateCurrentReaction(e.value);
    }

    void UpdateCurrentReaction(int value)
    {
        var opening = auctionUnitModel!.initialBidValue;
        var progress = opening == GetMaxBid() ? 0 : Math.Clamp((float)(value - opening) / (GetMaxBid() - opening), 0, 1);
        var reaction = reactionTimes.FindIndex(time => time.maxValue >= progress) is >= 0 and var found ? found : Math.Max(0, reactionTimes.Count - 1);
        if (reaction == currentReaction || reactionTimes.Count == 0)
            return;

        currentReaction = reaction;
        var isEager = Reactions[reaction].chanceOfBid > 0;
        if (isEager && !playerPassed && characterData?.GetAudio(CharacterInteractionType.BID_PLAYER_NOT_BID)?.audioAsset.GetResult() is { } voice)
            Send(new TriggerNpcAudio(new NpcAudioData { npcAudioClip = voice }));
        Send(new TriggerSetBidderReaction(bidderIndex, BidderReactionTrigger.DUTCH_0 + reaction, isEager));
    }

    protected override void OnAuctionBid(OnAuctionBid e)
    {
        base.OnAuctionBid(e);
        Send(new TriggerSetBidderReaction(bidderIndex, BidderReactionTrigger.NONE, false));
    }

    protected override float GetSecondsToBid() => playerPassed ? SecondsToBidAfterPass : settingsDutch.Value.Data.secondsToChangeValue * 0.5f;

    /// <param name="maxValue">How far the price has fallen when this reaction ends: 0 at the opening price, 1 at the rival's price limit. Can exceed 1.</param>
    readonly record struct ReactionTime(int reactionIndex, float maxValue);
}
