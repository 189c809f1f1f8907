namespace Vantor;

/// <summary>The piggy bank's popup, which shows how many gems have been collected and sells them.</summary>
public sealed partial class PopupPiggyBank : Component
{
    public const string PageName = "IN_PIGGY_BANK", GoodbyePageName = "IN_PIGGY_BANK_GOODBYE";

    const string DESCRIPTION_LOCALIZATION_KEY = "piggy_popup_description", DESCRIPTION_FULL_LOCALIZATION_KEY = "piggy_full",
        DESCRIPTION_LAST_CHANCE_LOCALIZATION_KEY = "piggy_last_chance", DESCRIPTION_WAITS_LOCALIZATION_KEY = "piggy_waits",
        HTP_DESCRIPTION_LOCALIZATION_KEY = "piggy_how_to_play_description";

    const float TickleSeconds = 1.1f, LeavingSeconds = 1;
    const int SpawnedGemCount = 14;

    public Image pigImage = null!, featherImage = null!, bundleImage = null!;
    public Text amount = null!, description = null!, rulesText = null!;
    public FillBar fillBar = null!;
    public SceneObject firstMilestone = null!, scalesObject = null!, doorwayObject = null!;
    public TimerUI timer = null!;
    public PiggyIAPButton iapButton = null!;
    public Button closeButton = null!;

    readonly Listeners listeners = new();
    bool isLeaving;

    static string FormatGems(int amount) => $"<sprite=1> {HelperConvertAndFormat.FormatNumber(amount)}";

    static string GetText(string key, params object?[] values) => TextFormat.FillPlaceholders(StringTables.Get(TextTables.PiggyBank, key), values);

    /// <summary>Updates the popup when the payment service is ready. Before that, the popup may already be open without prices.</summary>
    protected override void OnCreated() => listeners.Add<OnIAPInitializationSuccessful>(_ =>
    {
        if (!isLeaving && DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == PageName)
            FillView();
    });

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void FillView()
    {
        isLeaving = false;
        closeButton.IsInteractable = true;
        var piggyBank = CurrentPiggyBank.Data;
        var state = CurrentPiggyBank.AvailabilityState;
        if (CurrentPiggyBank.Settings.FindConfig(piggyBank) is not { } config || state == PiggyBankState.GONE)
        {
            SendCloseRequest();
            return;
        }

        CurrentPiggyBank.LastShownOfferStageIndex = CurrentPiggyBank.OfferStageIndex;
        var fillFraction = (float)piggyBank.currentAmount / config.FullAmount;
        pigImage.Picture = CurrentPiggyBank.GetPigPicture(fillFraction);
        amount.Content = FormatGems(piggyBank.currentAmount);
        fillBar.SetTargetFillValue(fillFraction, force: true);
        firstMilestone.Rect!.AnchorMin = firstMilestone.Rect.AnchorMax = new((float)config.MinAmountToBuy / config.FullAmount, 0.5f);
        var isLeavingSoon = state == PiggyBankState.LAST_CHANCE;
        description.Content = isLeavingSoon
            ? GetText(CurrentPiggyBank.CanPlayerAfford ? DESCRIPTION_LAST_CHANCE_LOCALIZATION_KEY : DESCRIPTION_WAITS_LOCALIZATION_KEY)
            : fillFraction >= 1 ? GetText(DESCRIPTION_FULL_LOCALIZATION_KEY) : GetText(DESCRIPTION_LOCALIZATION_KEY, FormatGems(config.MinAmountToBuy));

        // at the last chance to buy, shows the player's money in place of the rules for collecting gems
        rulesText.Content = isLeavingSoon
            ? IAPController.Instance.AccountBalanceText
            : GetText(HTP_DESCRIPTION_LOCALIZATION_KEY, FormatGems((int)config.multiplierHC), FormatGems(config.FullAmount));
        foreach (var part in (SceneObject[])[bundleImage.Object, doorwayObject])
            part.SetActive(isLeavingSoon);
        scalesObject.SetActive(!isLeavingSoon);
        (pigImage.Rect.AnchoredPosition, pigImage.Object.LocalScale) =
            isLeavingSoon ? (LeavingPosition, Vector3.One) : (PigPosition, new(EmptyScale + (1 - EmptyScale) * Math.Min(1, fillFraction)));
        timer.Object.SetActive(state == PiggyBankState.RUNNING);
        if (state == PiggyBankState.RUNNING)
            timer.SetTimer(config.GetEndDate(piggyBank), () => UpdateAfterPurchase().Forget(), TimeSpan.FromMinutes(config.duration));
        iapButton.FillIAPButton(config.gameProductId, bought => PlaySneezeAnimation(bought.Response!.rewardsData).Forget(), label: GetText("piggy_tickle"));
        iapButton.SetEnabled(piggyBank.currentAmount >= config.MinAmountToBuy && (!isLeavingSoon || CurrentPiggyBank.CanPlayerAfford));
    }

    /// <summary>Updates the popup after the piggy bank's time has ended. Waits first for the end of a purchase that is in progress.</summary>
    async Task UpdateAfterPurchase()
    {
        while (iapButton.IsBuying)
            await Wait.NextFrame();
        if (!IsDestroyed && !isLeaving && DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == PageName)
            FillView();
    }

    /// <summary>Plays the animation after a purchase: a feather tickles the pig, it sneezes the gems out, and then leaves.</summary>
    internal async Task PlaySneezeAnimation(List<RewardValueData> gems)
    {
        isLeaving = true;
        closeButton.IsInteractable = false;
        iapButton.SetEnabled(false);
        featherImage.Object.SetActive(true);
        _ = featherImage.Object.TweenRotationSwing(new(0, 0, 40), TickleSeconds);
        _ = pigImage.Object.TweenRotationSwing(new(0, 0, 6), TickleSeconds);
        await Wait.Seconds(TickleSeconds);
        HelperCore.TriggerAudio("piggy_sneeze");
        featherImage.Object.SetActive(false);
        SpawnGems();
        PiggyIAPButton.ShowBalanceAgain();
        Send(new TriggerRewardEvent([.. gems], pigImage.Object.Position));
        pigImage.Picture = CurrentPiggyBank.GetPigPicture(0);
        pigImage.Object.LocalScale = new(EmptyScale);
        var pigRect = pigImage.Rect;
        var height = pigImage.Rect.AnchoredPosition.Y;
        await Wait.Seconds(0.7f);
        HelperCore.TriggerAudio("piggy_trot");
        pigImage.Object.LocalScale = new(-EmptyScale, EmptyScale, 1);
        _ = pigImage.Object.TweenValue(() => pigRect.AnchoredPosition.X, -700,
            x => pigRect.AnchoredPosition = new(x, height + 8 * MathF.Abs(MathF.Sin(x / 22))), LeavingSeconds, Ease.QuadIn);
        await Wait.Seconds(LeavingSeconds);
        if (DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == PageName)
            SendCloseRequest();
    }

    void SpawnGems()
    {
        var start = pigImage.Rect.AnchoredPosition + new Vector2(70, 20);
        for (var number = 0; number < SpawnedGemCount; number++)
        {
            var gem = pigImage.Object.Parent!.AddIcon("hc", 30).Object.PinAt(Anchor.Centre, size: new(30), offset: start);
            var gemRect = gem.Rect!;
            var angle = MyRandom.Range(-0.4f, 1.2f);
            var offset = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * MyRandom.Range(160, 330);
            var progress = 0f;
            gem.TweenValue(() => progress, 1, value =>
            {
                progress = value;
                gemRect.AnchoredPosition = start + offset * value - new Vector2(0, 260 * value * value);
            }, 0.9f).OnEnd = gem.Destroy;
        }
    }

    /// <summary>
    /// Closes the popup. If this is the last chance to buy the piggy bank's gems and the player can pay for them, first asks whether the player really wants to
    /// give them up.
    /// </summary>
    public void ClosePopup()
    {
        if (!isLeaving && CurrentPiggyBank.AvailabilityState == PiggyBankState.LAST_CHANCE && CurrentPiggyBank.CanPlayerAfford)
            Send(new TriggerOpenPopup(GoodbyePageName));
        else
            SendCloseRequest();
    }

    static void SendCloseRequest() => Send(new TriggerClosePopup());
}
