namespace Vantor;

/// <summary>The piggy bank's popup, which shows how many gems have been collected and sells them.</summary>
public sealed partial class PopupPiggyBank : Component
{
    public const string PageName = "IN_PIGGY_BANK", GoodbyePageName = "IN_PIGGY_BANK_GOODBYE";

    const string DESCRIPTION_LOCALIZATION_KEY = "piggy_popup_description", DESCRIPTION_FULL_LOCALIZATION_KEY = "piggy_full",
        DESCRIPTION_LAST_CHANCE_LOCALIZATION_KEY = "piggy_last_chance", DESCRIPTION_WAITS_LOCALIZATION_KEY = "piggy_waits",
        HTP_DESCRIPTION_LOCALIZATION_KEY = "piggy_how_to_play_description";

    const float TickleSeconds = 1.1f, SecondsBetweenSneezeAndLeaving = 0.7f, LeavingSeconds = 1;
    const float SpawnedGemSize = 30, SpawnedGemSeconds = 0.9f;
    const int SpawnedGemCount = 14;

    public Image pigImage = null!, featherImage = null!, bundleImage = null!;
    public Text amount = null!, description = null!, rulesText = null!;
    public FillBar fillBar = null!;

    /// <summary>The mark on the bar that shows from how many gems on the player can buy them.</summary>
    public SceneObject firstMilestone = null!;
    public SceneObject scalesObject = null!, doorwayObject = null!;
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

        pigImage.Picture = CurrentPiggyBank.GetPigPicture(fillFraction);
        if (isLastChance)
        {
            pigImage.Rect.AnchoredPosition = PigPositionInDoorway;
            pigImage.Object.LocalScale = Vector3.One;
        }
        else
        {
            pigImage.Rect.AnchoredPosition = PigPositionOnScales;
            pigImage.Object.LocalScale = new(ThinPigScale + (1 - ThinPigScale) * Math.Min(1, fillFraction));
        }
    }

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

    /// <summary>Makes the gems fly out of the pig and to the player's balance. The pig is thin afterwards.</summary>
    void Sneeze(List<RewardValueData> boughtGems)
    {
        HelperCore.TriggerAudio("piggy_sneeze");
        featherImage.Object.SetActive(false);
        SpawnGems();

        // since the purchase, the balance on the screen has kept its old value. It now counts up when the gems arrive there
        PiggyIAPButton.ShowBalanceAgain();
        Send(new TriggerRewardEvent([.. boughtGems], pigImage.Object.Position));

        fillBar.SetTargetFillValue(0, force: false);
        pigImage.Picture = CurrentPiggyBank.GetPigPicture(fillFraction: 0);
        pigImage.Object.LocalScale = Vector3.One;
        pigImage.Object.TweenScale(new(ThinPigScale), 0.35f, Ease.BackOut);
    }

    /// <summary>Makes the pig jump down from the scales to the table, and trot out of the kitchen to the left.</summary>
    void TrotAway()
    {
        const float EndX = -290, TableY = -66, HopHeight = 8, JumpEnd = 0.35f;

        HelperCore.TriggerAudio("piggy_trot");

        // mirrors the picture, in which the pig looks to the right
        pigImage.Object.LocalScale = new(-ThinPigScale, ThinPigScale, 1);

        var pigRect = pigImage.Rect;
        var start = pigRect.AnchoredPosition;
        pigImage.Object.TweenValue(read: static () => 0, to: 1, MovePig, LeavingSeconds);

        void MovePig(float progress)
        {
            var x = float.Lerp(start.X, EndX, Ease.QuadIn.GetProgress(progress));
            var jumpProgress = MathF.Min(1, progress / JumpEnd);
            var groundY = float.Lerp(start.Y, TableY, Ease.QuadIn.GetProgress(jumpProgress));

            // the height rises and falls once in each 69 units (22 * π)
            var height = HopHeight * MathF.Abs(MathF.Sin(x / 22));
            pigRect.AnchoredPosition = new(x, groundY + height);
        }
    }

    /// <summary>Throws gems out of the pig's snout. They are only decoration: their number doesn't depend on how many gems were bought.</summary>
    void SpawnGems()
    {
        var snoutPosition = pigImage.Rect.AnchoredPosition + new Vector2(70, 20);
        for (var count = 0; count < SpawnedGemCount; count++)
            ThrowGem(snoutPosition);
    }

    /// <summary>Throws a gem upwards, with a random angle and distance. It falls in a curve, and disappears behind the lower edge of the kitchen.</summary>
    void ThrowGem(Vector2 start)
    {
        const float FallDistance = 420;

        // the kitchen cuts off what leaves it, so that no gem covers the texts beside it
        var gem = pigImage.Object.Parent!.AddIcon("hc", SpawnedGemSize).Object;
        gem.PinAt(Anchor.Centre, size: new(SpawnedGemSize), offset: start);
        var gemRect = gem.Rect!;

        // in radians: 0 points to the right, and positive angles point upwards
        var angle = MyRandom.Range(0.6f, 2.2f);
        var direction = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
        var throwOffset = direction * MyRandom.Range(90, 230);
        gem.TweenValue(read: static () => 0, to: 1, MoveGem, SpawnedGemSeconds).OnEnd = gem.Destroy;

        void MoveGem(float progress)
        {
            // gravity pulls the gem down faster and faster
            var fall = new Vector2(0, FallDistance * progress * progress);
            gemRect.AnchoredPosition = start + throwOffset * progress - fall;
        }
    }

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
