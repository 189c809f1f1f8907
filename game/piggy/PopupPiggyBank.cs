namespace Vantor;

/// <summary>The piggy bank's popup, which shows how many gems have been collected and sells them.</summary>
public sealed partial class PopupPiggyBank : Component
{
    public const string PageName = "IN_PIGGY_BANK", GoodbyeName = "IN_PIGGY_BANK_GOODBYE";

    const string DESCRIPTION_LOCALIZATION_KEY = "piggy_popup_description", DESCRIPTION_FULL_LOCALIZATION_KEY = "piggy_full",
        DESCRIPTION_LAST_CHANCE_LOCALIZATION_KEY = "piggy_last_chance", DESCRIPTION_WAITS_LOCALIZATION_KEY = "piggy_waits",
        HTP_DESCRIPTION_LOCALIZATION_KEY = "piggy_how_to_play_description";

    const float TickleSeconds = 1.1f, LeavingSeconds = 1;
    const int GemsSeen = 14;

    public Image pig = null!, feather = null!, bundle = null!;
    public Text amount = null!, description = null!, howToPlay = null!;
    public FillBar fillBar = null!;
    public SceneObject firstMilestone = null!, scales = null!, doorway = null!;
    public TimerUI timer = null!;
    public PiggyIAPButton iapButton = null!;
    public Button closeButton = null!;

    readonly Listeners listeners = new();
    bool isLeaving;

    static string Gems(int amount) => $"<sprite=1> {HelperConvertAndFormat.FormatNumber(amount)}";

    static string GetText(string key, params object?[] values) => TextFormat.Fill(StringTables.Get(Texts.PiggyBank, key), values);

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
        closeButton.Interactable = true;
        var (piggyBank, state) = (CurrentPiggyBank.Data, CurrentPiggyBank.State);
        if (CurrentPiggyBank.Settings.Find(piggyBank) is not { } config || state == PiggyBankState.GONE)
        {
            Close();
            return;
        }
        CurrentPiggyBank.LastShownStage = CurrentPiggyBank.Stage;
        var fillFraction = (float)piggyBank.currentAmount / config.FullAmount;
        pig.Picture = CurrentPiggyBank.GetPicture(fillFraction);
        amount.Content = Gems(piggyBank.currentAmount);
        fillBar.SetTargetFillValue(fillFraction, force: true);
        firstMilestone.Rect!.AnchorMin = firstMilestone.Rect.AnchorMax = new((float)config.MinAmountToBuy / config.FullAmount, 0.5f);
        var isLeavingSoon = state == PiggyBankState.LAST_CHANCE;
        description.Content = isLeavingSoon
            ? GetText(CurrentPiggyBank.CanPlayerPay ? DESCRIPTION_LAST_CHANCE_LOCALIZATION_KEY : DESCRIPTION_WAITS_LOCALIZATION_KEY)
            : fillFraction >= 1 ? GetText(DESCRIPTION_FULL_LOCALIZATION_KEY) : GetText(DESCRIPTION_LOCALIZATION_KEY, Gems(config.MinAmountToBuy));
        // at the last chance to buy, shows the player's money in place of the rules for collecting gems
        howToPlay.Content = isLeavingSoon
            ? IAPController.Instance.Account
            : GetText(HTP_DESCRIPTION_LOCALIZATION_KEY, Gems((int)config.multiplierHC), Gems(config.FullAmount));
        foreach (var part in (SceneObject[])[bundle.Object, doorway])
            part.SetActive(isLeavingSoon);
        scales.SetActive(!isLeavingSoon);
        (pig.Rect.AnchoredPosition, pig.Object.LocalScale) =
            isLeavingSoon ? (LeavingPosition, Vector3.One) : (PigPosition, new(EmptyScale + (1 - EmptyScale) * Math.Min(1, fillFraction)));
        timer.Object.SetActive(state == PiggyBankState.RUNNING);
        if (state == PiggyBankState.RUNNING)
            timer.SetTimer(config.GetEnd(piggyBank), () => UpdateAfterPurchase().Forget(), TimeSpan.FromMinutes(config.duration));
        iapButton.FillIAPButton(config.gameProductId, bought => PlaySneezeAnimation(bought.Answer!.rewardsData).Forget(), label: GetText("piggy_tickle"));
        iapButton.SetEnabled(piggyBank.currentAmount >= config.MinAmountToBuy && (!isLeavingSoon || CurrentPiggyBank.CanPlayerPay));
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
        closeButton.Interactable = false;
        iapButton.SetEnabled(false);
        feather.Object.SetActive(true);
        _ = feather.Object.TweenPunch(new(0, 0, 40), TickleSeconds);
        _ = pig.Object.TweenPunch(new(0, 0, 6), TickleSeconds);
        await Wait.Seconds(TickleSeconds);
        HelperCore.TriggerAudio("piggy_sneeze");
        feather.Object.SetActive(false);
        SpawnGems();
        PiggyIAPButton.ShowBalanceAgain();
        Send(new TriggerRewardEvent([.. gems], pig.Object.Position));
        (pig.Picture, pig.Object.LocalScale) = (CurrentPiggyBank.GetPicture(0), new(EmptyScale));
        var (pigRect, height) = (pig.Rect, pig.Rect.AnchoredPosition.Y);
        await Wait.Seconds(0.7f);
        HelperCore.TriggerAudio("piggy_trot");
        pig.Object.LocalScale = new(-EmptyScale, EmptyScale, 1);
        _ = pig.Object.TweenValue(() => pigRect.AnchoredPosition.X, -700,
            x => pigRect.AnchoredPosition = new(x, height + 8 * MathF.Abs(MathF.Sin(x / 22))), LeavingSeconds, Ease.QuadIn);
        await Wait.Seconds(LeavingSeconds);
        if (DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == PageName)
            Close();
    }

    void SpawnGems()
    {
        var start = pig.Rect.AnchoredPosition + new Vector2(70, 20);
        for (var number = 0; number < GemsSeen; number++)
        {
            var gem = pig.Object.Parent!.Icon("hc", 30).Object.PinAt(new(0.5f), new(30), start);
            var (gemRect, angle) = (gem.Rect!, MyRandom.Range(-0.4f, 1.2f));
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
    /// Closes the popup. At the last chance to buy the gems, first asks the player for confirmation if there is enough money to pay for them.
    /// </summary>
    public void ClosePopup()
    {
        if (!isLeaving && CurrentPiggyBank.State == PiggyBankState.LAST_CHANCE && CurrentPiggyBank.CanPlayerPay)
            Send(new TriggerOpenPopup(GoodbyeName));
        else
            Close();
    }

    static void Close() => Send(new TriggerClosePopup());
}
