namespace Vantor;

/// <summary>The piggy bank's popup, which shows how many gems have been collected and sells them.</summary>
public sealed partial class PopupPiggyBank : Component
{
    public const string PageName = "IN_PIGGY_BANK", GoodbyePageName = "IN_PIGGY_BANK_GOODBYE";

    const string DESCRIPTION_LOCALIZATION_KEY = "piggy_popup_description", DESCRIPTION_FULL_LOCALIZATION_KEY = "piggy_full",
        DESCRIPTION_LAST_CHANCE_LOCALIZATION_KEY = "piggy_last_chance", DESCRIPTION_WAITS_LOCALIZATION_KEY = "piggy_waits",
        HTP_DESCRIPTION_LOCALIZATION_KEY = "piggy_how_to_play_description";

    const float TickleSeconds = 1.1f, SneezeSeconds = 0.6f, SecondsBetweenSneezeAndLeaving = 0.7f, LeavingSeconds = 1.35f;
    const float SpawnedGemSize = 30, SpawnedGemSeconds = 0.8f, GemFlightSeconds = 0.5f;

    /// <summary>The angle of the scales' needle under a full pig and under an empty one. Without the pig, the needle points up.</summary>
    const float FullPigNeedleDegrees = -250, EmptyPigNeedleDegrees = -70;
    const int SpawnedGemCount = 14;

    public Image pigImage = null!, featherImage = null!, bundleImage = null!;
    public Text amount = null!, description = null!, rulesText = null!;
    public FillBar fillBar = null!;

    /// <summary>The mark on the bar that shows from how many gems on the player can buy them.</summary>
    public SceneObject firstMilestone = null!;
    public SceneObject scalesObject = null!, doorwayObject = null!;
    SceneObject kitchenObject = null!;

    /// <summary>The needle on the dial of the kitchen scales.</summary>
    SceneObject needleObject = null!;
    float needleDegrees;
    public TimerUI timer = null!;
    public PiggyIAPButton iapButton = null!;
    public Button closeButton = null!;

    readonly Listeners listeners = new();

    /// <summary>The number of gems that fills the bar.</summary>
    int gemsOfFullBar;

    /// <summary>True after the player has bought the gems, until the popup opens again.</summary>
    bool isLeaving;

    static bool IsTopmostPopup => GameData.Pages.IsTopPopup(PageName);

    static string FormatGems(int gems) => $"<sprite=1> {HelperConvertAndFormat.FormatNumber(gems)}";

    static string GetText(string key, params object?[] values) => TextFormat.FillPlaceholders(StringTables.Get(TextTables.PiggyBank, key), values);

    /// <summary>Updates the popup when the payment service is ready. Before that, the popup may already be open without prices.</summary>
    protected override void OnCreated() => listeners.Add<OnIAPInitializationSuccessful>(_ =>
    {
        if (!isLeaving && IsTopmostPopup)
            FillView();
    });

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows the current piggy bank. Closes the popup if there is none.</summary>
    public void FillView()
    {
        isLeaving = false;
        closeButton.IsInteractable = true;
        if (CurrentPiggyBank.AvailabilityState == PiggyBankState.GONE)
        {
            SendCloseRequest();
            return;
        }

        var stage = CurrentPiggyBank.OfferStage;
        CurrentPiggyBank.SaveLastKnownOfferStage(stage);

        var gems = CurrentPiggyBank.Data.currentAmount;
        var config = CurrentPiggyBank.Config!;
        var fillFraction = (float)gems / config.FullAmount;
        var isLastChance = stage == PiggyBankOfferStage.LastChance;
        ShowPig(fillFraction, isLastChance);

        gemsOfFullBar = config.FullAmount;
        amount.Content = FormatGems(gems);
        fillBar.SetTargetFillValue(fillFraction, force: true);
        PlaceMilestone((float)config.MinAmountToBuy / config.FullAmount);
        description.Content = GetDescription(stage, config);

        // at the last chance to buy, the rules for collecting gems no longer matter, but the player's money does
        rulesText.Content = isLastChance ? IAPController.Instance.AccountBalanceText : GetRules(config);

        ShowTimeLeft(config, isLastChance);
        ShowBuyButton(gems, config, isLastChance);
    }

    /// <summary>Lets the number of gems count down while the bar empties.</summary>
    void ShowGemsInBar(float fillFraction) => amount.Content = FormatGems((int)MathF.Round(fillFraction * gemsOfFullBar));

    /// <summary>Shows how long the piggy bank can still be filled. At the last chance to buy it, this time is over, and the timer is hidden.</summary>
    void ShowTimeLeft(PiggyBankConfig config, bool isLastChance)
    {
        timer.Object.SetActive(!isLastChance);
        if (isLastChance)
            return;

        var endDate = config.GetEndDate(CurrentPiggyBank.Data);
        timer.SetTimer(endDate, callback: () => UpdateWhenTimeIsOver().Forget(), totalTime: TimeSpan.FromMinutes(config.duration));
    }

    /// <summary>Shows the pig on the kitchen scales, or at the last chance to buy its gems, with a packed bundle in the open door.</summary>
    /// <param name="fillFraction">How full the piggy bank is, from 0 to 1.</param>
    void ShowPig(float fillFraction, bool isLastChance)
    {
        scalesObject.SetActive(!isLastChance);
        doorwayObject.SetActive(isLastChance);
        bundleImage.Object.SetActive(isLastChance);

        ShowPigSize(fillFraction);
        World.Tweens.Kill(needleObject);
        SetNeedle(float.Lerp(EmptyPigNeedleDegrees, FullPigNeedleDegrees, Math.Min(1, fillFraction)));
        if (isLastChance)
        {
            pigImage.Rect.AnchoredPosition = PigPositionInDoorway;
            pigImage.Object.LocalScale = Vector3.One;
        }
        else
            pigImage.Rect.AnchoredPosition = PigPositionOnScales;
    }

    /// <summary>Shows a fat or a thin pig.</summary>
    /// <param name="fillFraction">How full the pig is, from 0 to 1.</param>
    void ShowPigSize(float fillFraction)
    {
        pigImage.Picture = CurrentPiggyBank.GetPigPicture(fillFraction);
        pigImage.Object.LocalScale = new(float.Lerp(ThinPigScale, 1, Math.Min(1, fillFraction)));
    }

    void SetNeedle(float degrees)
    {
        needleDegrees = degrees;
        needleObject.LocalEulerAngles = new(0, 0, degrees);
    }

    /// <summary>Turns the needle. It swings a little beyond the new angle.</summary>
    void TurnNeedle(float degrees) => needleObject.TweenValue(() => needleDegrees, degrees, SetNeedle, seconds: 0.5f, Ease.BackOut);

    /// <summary>Places the mark on the bar.</summary>
    /// <param name="barFraction">The position from 0, the left end of the bar, to 1, the right end.</param>
    void PlaceMilestone(float barFraction)
    {
        var position = new Vector2(barFraction, 0.5f);
        firstMilestone.Rect!.AnchorMin = position;
        firstMilestone.Rect.AnchorMax = position;
    }

    static string GetDescription(PiggyBankOfferStage stage, PiggyBankConfig config) => stage switch
    {
        PiggyBankOfferStage.LastChance when CurrentPiggyBank.CanPlayerAfford => GetText(DESCRIPTION_LAST_CHANCE_LOCALIZATION_KEY),
        PiggyBankOfferStage.LastChance => GetText(DESCRIPTION_WAITS_LOCALIZATION_KEY),
        PiggyBankOfferStage.Full => GetText(DESCRIPTION_FULL_LOCALIZATION_KEY),
        _ => GetText(DESCRIPTION_LOCALIZATION_KEY, FormatGems(config.MinAmountToBuy)),
    };

    /// <summary>Returns a text that says how many gems each auction adds, and at how many the piggy bank is full.</summary>
    static string GetRules(PiggyBankConfig config)
    {
        var gemsPerAuction = (int)config.multiplierHC;
        return GetText(HTP_DESCRIPTION_LOCALIZATION_KEY, FormatGems(gemsPerAuction), FormatGems(config.FullAmount));
    }

    /// <summary>Shows the button that buys the gems. It is disabled while the piggy bank holds too few gems.</summary>
    void ShowBuyButton(int gems, PiggyBankConfig config, bool isLastChance)
    {
        iapButton.FillIAPButton(config.gameProductId, AfterPurchase, label: GetText("piggy_tickle"));

        // at the last chance to buy, the offer waits until there is enough money on the player's payment account
        var hasEnoughGems = gems >= config.MinAmountToBuy;
        var mustWaitForMoney = isLastChance && !CurrentPiggyBank.CanPlayerAfford;
        iapButton.SetEnabled(hasEnoughGems && !mustWaitForMoney);

        void AfterPurchase(PurchaseResult purchase) => PlaySneezeAnimation(boughtGems: purchase.Response!.rewardsData).Forget();
    }

    /// <summary>Updates the popup after the piggy bank's time has ended. Waits first for the end of a purchase that is in progress.</summary>
    async Task UpdateWhenTimeIsOver()
    {
        while (iapButton.IsBuying)
            await Wait.NextFrame();
        if (!IsDestroyed && !isLeaving && IsTopmostPopup)
            FillView();
    }

    /// <summary>Plays the animation after a purchase: a feather tickles the pig, it sneezes the gems out, and then leaves.</summary>
    internal async Task PlaySneezeAnimation(List<RewardValueData> boughtGems)
    {
        isLeaving = true;
        closeButton.IsInteractable = false;
        iapButton.SetEnabled(false);

        TicklePig();
        await Wait.Seconds(TickleSeconds);

        Sneeze(boughtGems);
        await Wait.Seconds(SecondsBetweenSneezeAndLeaving);

        TrotAway();
        await Wait.Seconds(LeavingSeconds);

        // if the player has already closed this popup during the animation, the request would close another one
        if (IsTopmostPopup)
            SendCloseRequest();
    }

    void TicklePig()
    {
        featherImage.Rect.AnchoredPosition = pigImage.Rect.AnchoredPosition + FeatherOffsetFromPig;
        featherImage.Object.SetActive(true);
        featherImage.Object.TweenRotationSwing(firstSwingDegrees: new(0, 0, 40), TickleSeconds);
        pigImage.Object.TweenRotationSwing(firstSwingDegrees: new(0, 0, 6), TickleSeconds);
    }

    /// <summary>Makes the gems fly out of the pig and to the player's balance. Meanwhile, the pig becomes thin.</summary>
    void Sneeze(List<RewardValueData> boughtGems)
    {
        HelperCore.TriggerAudio("piggy_sneeze");
        featherImage.Object.SetActive(false);
        SpawnGems();

        // since the purchase, the balance on the screen has kept its old value. It now counts up when the gems arrive there
        PiggyIAPButton.ShowBalanceAgain();
        Send(new TriggerRewardEvent([.. boughtGems], GetPositionBeforeSnout()));

        TurnNeedle(EmptyPigNeedleDegrees);
        var fillFraction = fillBar.currentValue;
        pigImage.Object.TweenValue(() => fillFraction, to: 0, ShowPigSize, SneezeSeconds, Ease.Linear);
        fillBar.SetTargetFillValue(0, force: false);
    }

    /// <summary>Returns the point on the screen where the sneezed gems appear. There they don't cover the pig's face.</summary>
    Vector3 GetPositionBeforeSnout()
    {
        const float distanceFromMiddleOfPig = 0.65f;
        var pigBounds = pigImage.Rect.WorldBounds;
        return new(pigBounds.Centre.X + distanceFromMiddleOfPig * pigBounds.Size.X, pigBounds.Centre.Y, 0);
    }

    /// <summary>Makes the pig jump from the scales to the table, and hop out of the kitchen to the left.</summary>
    void TrotAway()
    {
        HelperCore.TriggerAudio("piggy_trot");
        TurnNeedle(0);

        var start = pigImage.Rect.AnchoredPosition;
        pigImage.Object.TweenValue(read: static () => 0, to: 1, ShowHops, LeavingSeconds, Ease.Linear);

        void ShowHops(float progress)
        {
            var hopProgress = progress * pigLandingPoints.Length;
            var hop = Math.Min((int)hopProgress, pigLandingPoints.Length - 1);
            var from = hop == 0 ? start : pigLandingPoints[hop - 1];
            ShowHop(from, pigLandingPoints[hop], hopProgress - hop);
        }
    }

    /// <summary>Shows the pig during one hop. It is squashed when it takes off and lands.</summary>
    /// <param name="progress">From 0 at the start of the hop to 1 at its end.</param>
    void ShowHop(Vector2 from, Vector2 to, float progress)
    {
        const float hopHeight = 58, maxSquash = 0.18f, maxTiltDegrees = 6;

        // the pig is on the ground for this part of the hop at its start, and again at its end
        const float groundFraction = 0.14f;
        var flightProgress = Math.Clamp((progress - groundFraction) / (1 - 2 * groundFraction), 0, 1);

        // 1 at the start and the end of the hop, and 0 during the flight
        var fractionToNearerEnd = MathF.Min(progress, 1 - progress);
        var pressure = MathF.Max(0, 1 - fractionToNearerEnd / groundFraction);

        // a squashed picture loses height above and below its middle, so it sinks by half of that to keep the feet on the ground
        var squash = maxSquash * pressure;
        var lostHeight = squash * ThinPigScale * PigSize;
        pigImage.Rect.AnchoredPosition = GetPointOnArc(from, to, hopHeight, flightProgress) - new Vector2(0, lostHeight / 2);

        // the picture is mirrored, because the pig looks to the right in it
        pigImage.Object.LocalScale = new(-ThinPigScale * (1 + squash), ThinPigScale * (1 - squash), 1);

        // in the air, the pig first looks up and then down
        var tiltDegrees = float.Lerp(-maxTiltDegrees, maxTiltDegrees, flightProgress) * (1 - pressure);
        pigImage.Object.LocalEulerAngles = new(0, 0, tiltDegrees);
    }

    /// <summary>
    /// Throws gems out of the pig's snout, one after another. They are only decoration: their number doesn't depend on how many gems were bought.
    /// </summary>
    void SpawnGems()
    {
        var snoutPosition = pigImage.Rect.AnchoredPosition + new Vector2(70, 20);
        for (var count = 0; count < SpawnedGemCount; count++)
            ThrowGem(snoutPosition, delaySeconds: count * SneezeSeconds / SpawnedGemCount);
    }

    /// <summary>Throws a gem to a random place on the table. There it bounces once, and then flies to the player's balance.</summary>
    void ThrowGem(Vector2 start, float delaySeconds)
    {
        // the throw takes this part of the time, and the bounce takes the rest
        const float throwFraction = 0.65f;
        const float throwHeight = 90, bounceHeight = 20;

        var gem = kitchenObject.AddIcon("hc", SpawnedGemSize).Object;
        gem.PinAt(Anchor.Centre, size: new(SpawnedGemSize), offset: start);
        gem.LocalScale = Vector3.Zero;

        var landingPoint = new Vector2(MyRandom.Range(-150, 150), MyRandom.Range(-160, -115));
        gem.TweenValue(read: static () => 0, to: 1, MoveGem, SpawnedGemSeconds, Ease.Linear, delaySeconds).OnEnd = () => FlyToBalance(gem);

        void MoveGem(float progress)
        {
            gem.LocalScale = Vector3.One;
            gem.Rect!.AnchoredPosition = progress < throwFraction
                ? GetPointOnArc(start, landingPoint, throwHeight, progress / throwFraction)
                : GetPointOnArc(landingPoint, landingPoint, bounceHeight, (progress - throwFraction) / (1 - throwFraction));
        }
    }

    static void FlyToBalance(SceneObject gem)
    {
        var topBarEntries = GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary;
        var balance = topBarEntries.GetValueOrDefault(CurrencyType.HC)?.gameObject.NullIfDestroyed();
        gem.TweenPosition(balance?.Position ?? gem.Position, GemFlightSeconds, Ease.QuadIn).OnEnd = gem.Destroy;
    }

    /// <summary>Returns a point on the path of a thrown object.</summary>
    /// <param name="height">How far the path rises above the straight line between its ends.</param>
    static Vector2 GetPointOnArc(Vector2 from, Vector2 to, float height, float progress) =>
        Vector2.Lerp(from, to, progress) + new Vector2(0, height * 4 * progress * (1 - progress));

    /// <summary>
    /// Closes the popup. If this is the last chance to buy the piggy bank's gems and the player can pay for them, first asks whether the player really wants to
    /// give them up.
    /// </summary>
    public void ClosePopup()
    {
        var isLastChance = CurrentPiggyBank.AvailabilityState == PiggyBankState.LAST_CHANCE;
        if (!isLeaving && isLastChance && CurrentPiggyBank.CanPlayerAfford)
            Send(new TriggerOpenPopup(GoodbyePageName));
        else
            SendCloseRequest();
    }

    static void SendCloseRequest() => Send(new TriggerClosePopup());
}
