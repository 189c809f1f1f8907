namespace Vantor.UI;

/// <summary>The screen of a Dutch auction. The price slides down a column, and the rivals' faces show how soon one of them will bid.</summary>
public partial class DutchGameplayView : ClassicAuctionGameplayView
{
    /// <summary>How much larger the portrait of the most eager rival becomes, as a fraction of its size. A larger one would cover its neighbours.</summary>
    const float EagerPortraitGrowth = 0.06f;

    const int HighestEagerness = BidderReactionTrigger.DUTCH_4 - BidderReactionTrigger.DUTCH_0;

    const float StepSeconds = 0.45f, TickPitch = 0.6f;

    readonly Listeners reactionListeners = new();

    public AddressableScriptableReference<SettingsDutchAuctionGameplayScriptable> settingsDutch = new();
    public SceneObject markerTransform = null!, topTransform = null!, bottomTransform = null!;
    public Text valueText = null!;
    public Graphic valueImage = null!;
    public ColorByValue colorByValue = null!;

    /// <summary>The highest pitch of the music, as a multiple of its normal pitch. It is reached when a rival looks most eager to bid.</summary>
    public float maxPitch = 1.3f;

    DutchAuctioneer? dutchAuctioneer;
    int initialBidValue, currentValue, maxReactionSoFar;

    /// <summary>The auctioneer's place on the way from the price column (0) to the speech balloon (1).</summary>
    float auctioneerPlace = 1;

    /// <summary>True once somebody has bought the current storage unit.</summary>
    bool alreadyBidden;

    /// <summary>How eager to bid the most eager rival has looked during the current bidding, from 0 to <see cref="HighestEagerness"/>.</summary>
    int HighestEagernessSoFar { get => maxReactionSoFar; set => maxReactionSoFar = value; }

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
        alreadyBidden = false;
        HighestEagernessSoFar = 0;
        dutchAuctioneer = Gameplay.auctioneer as DutchAuctioneer;

        // at least 1, because other prices are divided by it
        var unit = (ClassicAuctionUnitModel)Gameplay.auctionUnitModels[Gameplay.currentUnitIndex];
        initialBidValue = Math.Max(1, unit.initialBidValue);
        UpdateColorAndText(unit.nextBidValue);

        HideAuctioneerTexts();
        auctioneer.SetActive(true);
        MoveAuctioneer(isAboveColumn: true);

        // keeps the items visible between the price column and the rivals on the right
        const float rightEdgeOfColumn = ColumnX + ColumnWidth / 2;
        unit.unitView!.ShiftCameraBesidePanels(leftWidth: rightEdgeOfColumn, rightWidth: RivalColumnWidth);
    }

    /// <summary>Moves the auctioneer above the price column, or back beside the speech balloon.</summary>
    void MoveAuctioneer(bool isAboveColumn)
    {
        var rect = auctioneer.Parent!.Rect!;
        var newPlace = isAboveColumn ? 0 : 1;
        World.Tweens.Kill(rect);
        rect.TweenValue(() => auctioneerPlace, newPlace, ShowAuctioneerAt, StepSeconds);

        void ShowAuctioneerAt(float place)
        {
            auctioneerPlace = place;

            // the place above the column is measured from the left edge of the screen, and the usual one from the middle
            const float middleOfScreen = 0.5f;
            rect.AnchorMin = rect.AnchorMax = new(place * middleOfScreen, 1);
            rect.AnchoredPosition = Vector2.Lerp(positionAboveColumn, AuctioneerOffset, place);
        }
    }

    /// <summary>Shows the current price and plays a ticking sound. The pitch of the sound rises as the price falls.</summary>
    protected override void UpdateAuctioneerBidValue(int value)
    {
        UpdateColorAndText(value);
        var priceFraction = Math.Clamp((float)value / initialBidValue, 0, 1);
        Send(new TriggerAudio(new PlayAudioData
        {
            audioClip = AudioList.AUCTION_PRICE_TICK,
            useCustomPitch = true,
            pitch = 1 + TickPitch * (1 - priceFraction),
        }));
    }

    /// <summary>Stores the current price, and shows it on the sign. The colour of the sign depends on how far the price has fallen.</summary>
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

    /// <summary>Shows a rival's bid. The player's own balloon would disappear too soon, because the first bid wins.</summary>
    protected override void ShowBidInBalloon(int bidderIndex, int price)
    {
        if (IsBot(bidderIndex))
            base.ShowBidInBalloon(bidderIndex, price);
    }

    protected override void OnAuctionClosed(OnAuctionClosed e)
    {
        base.OnAuctionClosed(e);
        Send(new TriggerSetAudioParameters(AudioType.BGM));

        // in a tall window, the rivals would cover the auctioneer's last words beside the price column
        MoveAuctioneer(isAboveColumn: false);
    }

    public override void HidePlayingPage()
    {
        base.HidePlayingPage();

        // the price column no longer covers any items
        Gameplay.GetCurrentUnit().unitView!.ResetCameraShift();
    }

    protected override void OnStep()
    {
        base.OnStep();
        if (dutchAuctioneer.NullIfDestroyed() is null || alreadyBidden)
            return;

        // the marker sinks with the price
        var priceFraction = Math.Clamp(GetSmoothPrice() / initialBidValue, 0, 1);
        markerTransform.Position = Vector3.Lerp(bottomTransform.Position, topTransform.Position, priceFraction);
    }

    /// <summary>Returns a price that falls smoothly from the announced price to the next one, while the auctioneer waits.</summary>
    float GetSmoothPrice()
    {
        var announcedPrice = currentValue;
        var nextPrice = dutchAuctioneer!.PeekNextPrice();
        var remainingTimeFraction = Math.Clamp(dutchAuctioneer.timePercentageToNextBid, 0, 1);
        return nextPrice + (announcedPrice - nextPrice) * remainingTimeFraction;
    }

    /// <summary>Enlarges the portrait of an eager rival, and sets the pitch of the music.</summary>
    void OnReaction(TriggerSetBidderReaction e)
    {
        // the reactions of a Dutch auction are numbered from the least to the most eager one, beginning with DUTCH_0
        var showsEagerness = e.trigger >= BidderReactionTrigger.DUTCH_0;
        var eagerness = showsEagerness ? e.trigger - BidderReactionTrigger.DUTCH_0 : 0;
        ScalePortrait(e.bidderIndex, eagerness);
        if (showsEagerness)
            RaiseMusicPitch(eagerness);
    }

    /// <param name="eagerness">How eager the rival is to bid, from 0 (the usual size of the portrait) to <see cref="HighestEagerness"/>.</param>
    void ScalePortrait(int bidderIndex, int eagerness)
    {
        var scale = BidderPlacements[bidderIndex].Scale * (1 + EagerPortraitGrowth * eagerness / HighestEagerness);
        GetBidderGameObject(bidderIndex).Parent!.TweenScale(new(scale), seconds: 0.3f, Ease.BackOut);
    }

    /// <summary>Sets the pitch of the music. It depends on the most eager rival so far, so it never sinks during the bidding.</summary>
    void RaiseMusicPitch(int eagerness)
    {
        HighestEagernessSoFar = Math.Max(HighestEagernessSoFar, eagerness);
        var highestReaction = settingsDutch.Value.Data.botReactions.Count - 1;
        var tension = highestReaction < 1 ? 0 : Math.Clamp((float)HighestEagernessSoFar / highestReaction, 0, 1);
        Send(new TriggerSetAudioParameters(AudioType.BGM, pitch: 1 + (maxPitch - 1) * tension));
    }
}
