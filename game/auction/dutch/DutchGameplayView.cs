namespace Vantor.UI;

/// <summary>The screen of a Dutch auction. The price and a hammer slide down a column, and the rivals' faces show how soon one of them will bid.</summary>
public partial class DutchGameplayView : ClassicAuctionGameplayView
{
    /// <summary>The angle to which the hammer is raised at the highest price, in degrees. It sinks as the price falls.</summary>
    const float HighestPriceAngle = 46;

    /// <summary>The angle to which the hammer has sunk when the price reaches 0, in degrees.</summary>
    const float ZeroPriceAngle = -12;

    /// <summary>How much larger the portrait of the most eager rival becomes, as a fraction of its size.</summary>
    const float EagerPortraitGrowth = 0.16f;

    const float StepSeconds = 0.45f, TickPitch = 0.6f;

    readonly Listeners reactionListeners = new();

    public AddressableScriptableReference<SettingsDutchAuctionGameplayScriptable> settingsDutch = new();
    public SceneObject markerTransform = null!, topTransform = null!, bottomTransform = null!;
    public Text valueText = null!;
    public Graphic valueImage = null!;
    public ColorByValue colorByValue = null!;

    /// <summary>The highest pitch of the music, as a multiple of its normal pitch. It is reached when a rival looks most eager to bid.</summary>
    public float maxPitch = 1.3f;

    AuctionSuspenseEffects suspenseEffects = null!;
    DutchAuctioneer? dutchAuctioneer;
    int initialBidValue, currentValue, maxReactionSoFar;
    bool alreadyBidden;

    protected override void OnCreated()
    {
        base.OnCreated();
        reactionListeners.Add<TriggerSetBidderReaction>(OnReaction).Add<OnAuctionCameraMovedToUnit>(_ => MoveAuctioneer(isAboveColumn: false));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        reactionListeners.RemoveAll();
    }

    protected override bool IsAutoBidEnabled() => false;

    /// <summary>True if the player can bid. False at the highest price, so that an early tap doesn't buy the storage unit at that price.</summary>
    protected override bool CanReactToPrice => base.CanReactToPrice && currentValue < initialBidValue;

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
        auctioneer.SetActive(true);
        MoveAuctioneer(isAboveColumn: true);
        unit.unitView!.ShiftCameraBesidePanels(ColumnX + ColumnWidth / 2, RivalColumnWidth);
    }

    /// <summary>Moves the auctioneer above the price column, or back beside the speech balloon.</summary>
    void MoveAuctioneer(bool isAboveColumn)
    {
        var rect = auctioneer.Parent!.Rect!;
        var startAnchor = rect.AnchorMin.X;
        World.Tweens.Kill(rect);
        rect.TweenValue(() => startAnchor, isAboveColumn ? 0 : 0.5f, x =>
        {
            rect.AnchorMin = rect.AnchorMax = new(x, 1);
            rect.AnchoredPosition = Vector2.Lerp(positionAboveColumn, usualPosition, x * 2);
        }, StepSeconds);
    }

    /// <summary>Shows the current price and plays a ticking sound. The pitch of the sound rises as the price falls.</summary>
    protected override void UpdateAuctioneerBidValue(int value)
    {
        UpdateColorAndText(value);
        Send(new TriggerAudio(new PlayAudioData
        {
            audioClip = AudioList.AUCTION_PRICE_TICK,
            useCustomPitch = true,
            pitch = 1 + TickPitch * (1 - Math.Clamp((float)value / initialBidValue, 0, 1)),
        }));
    }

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
        Gameplay.GetCurrentUnit().unitView!.ResetCameraShift();
        Send(new TriggerSetAudioParameters(AudioType.BGM));
    }

    protected override void OnStep()
    {
        base.OnStep();
        if (dutchAuctioneer is not { IsDestroyed: false } auctioneer || alreadyBidden)
            return;

        var next = auctioneer.PeekNextPrice();
        var progress = (next + (currentValue - next) * Math.Clamp(auctioneer.timePercentageToNextBid, 0, 1)) / initialBidValue;
        markerTransform.Position = Vector3.Lerp(bottomTransform.Position, topTransform.Position, Math.Clamp(progress, 0, 1));
        suspenseEffects.SetHammerAngle(Maths.Lerp(ZeroPriceAngle, HighestPriceAngle, Math.Clamp(progress, 0, 1)));
    }

    /// <summary>Enlarges the portrait of an eager rival, and sets the pitch of the music. The pitch depends on the most eager rival so far.</summary>
    void OnReaction(TriggerSetBidderReaction e)
    {
        var eagerness = Math.Max(0, e.trigger - BidderReactionTrigger.DUTCH_0);
        GetBidderGameObject(e.bidderIndex).Parent!
            .TweenScale(new(BidderPlacements[e.bidderIndex].Scale * (1 + EagerPortraitGrowth * eagerness / 4)), 0.3f, Ease.BackOut);
        if (e.trigger < BidderReactionTrigger.DUTCH_0)
            return;

        maxReactionSoFar = Math.Max(maxReactionSoFar, e.trigger - BidderReactionTrigger.DUTCH_0);
        var steps = settingsDutch.Value.Data.botReactions.Count - 1;
        Send(new TriggerSetAudioParameters(AudioType.BGM, steps < 1 ? 1 : 1 + (maxPitch - 1) * Math.Clamp((float)maxReactionSoFar / steps, 0, 1)));
    }
}
