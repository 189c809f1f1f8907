namespace Vantor.UI;

/// <summary>A tall column down which the price slides until somebody bids.</summary>
public partial class DutchGameplayView : ClassicAuctionGameplayView
{
    readonly Listeners reactions = new();

    public AddressableScriptableReference<SettingsDutchAuctionGameplayScriptable> settingsDutch = new();
    public SceneObject markerTransform = null!, topTransform = null!, bottomTransform = null!;
    public Text valueText = null!;
    public Graphic valueImage = null!;
    public ColorByValue colorByValue = null!;

    /// <summary>Of the music, when somebody is about to strike.</summary>
    public float maxPitch = 1.3f;

    DutchAuctioneer? dutchAuctioneer;
    int initialBidValue, currentValue, maxReactionSoFar;
    bool alreadyBidden;

    protected override void OnCreated()
    {
        base.OnCreated();
        reactions.Add<TriggerSetBidderReaction>(OnReaction);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        reactions.RemoveAll();
    }

    protected override bool IsAutoBidEnabled() => false;

    protected override bool HideAuctioneerTextOnBid() => false;

    protected override void OnAuctionOpened(OnAuctionOpened e)
    {
        base.OnAuctionOpened(e);
        dutchAuctioneer = Gameplay.auctioneer as DutchAuctioneer;
        var unit = (ClassicAuctionUnitModel)Gameplay.auctionUnitModels[Gameplay.currentUnitIndex];
        initialBidValue = Math.Max(1, unit.initialBidValue);
        UpdateColorAndText(unit.nextBidValue);
        HideAuctioneerTexts();
        alreadyBidden = false;
        maxReactionSoFar = 0;
    }

    /// <summary>He says nothing: the column does.</summary>
    protected override void UpdateAuctioneerBidValue(int value) => UpdateColorAndText(value);

    void UpdateColorAndText(int value)
    {
        currentValue = value;
        valueText.Content = $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)} {HelperConvertAndFormat.FormatNumber(value)}";
        valueImage.Tint = colorByValue.GetColorForValue((float)value / initialBidValue);
    }

    protected override void OnAuctionBid(OnAuctionBid e)
    {
        base.OnAuctionBid(e);
        alreadyBidden = true;
    }

    protected override void OnAuctionClosed(OnAuctionClosed e)
    {
        base.OnAuctionClosed(e);
        Send(new TriggerSetAudioParameters(AudioType.BGM));
    }

    protected override void OnStep()
    {
        base.OnStep();
        if (dutchAuctioneer is not { IsDestroyed: false } auctioneer || alreadyBidden)
            return;
        var next = auctioneer.PeekNextValue();
        var progress = (next + (currentValue - next) * Math.Clamp(auctioneer.timePercentageToNextBid, 0, 1)) / initialBidValue;
        markerTransform.Position = Vector3.Lerp(bottomTransform.Position, topTransform.Position, Math.Clamp(progress, 0, 1));
    }

    /// <summary>The tune climbs with the most eager face.</summary>
    void OnReaction(TriggerSetBidderReaction e)
    {
        if (e.trigger < BidderReactionTrigger.DUTCH_0)
            return;
        maxReactionSoFar = Math.Max(maxReactionSoFar, e.trigger - BidderReactionTrigger.DUTCH_0);
        var steps = settingsDutch.Value.Data.botReactions.Count - 1;
        Send(new TriggerSetAudioParameters(AudioType.BGM, steps < 1 ? 1 : 1 + (maxPitch - 1) * Math.Clamp((float)maxReactionSoFar / steps, 0, 1)));
    }
}
