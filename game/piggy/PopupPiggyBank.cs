namespace Vantor;

/// <summary>The piggy bank's popup: shows how many gems are in it, and sells them.</summary>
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

    /// <summary>Updates the popup when the payment service is ready, because the popup may have opened earlier.</summary>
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
        var (own, state) = (CurrentPiggyBank.Data, CurrentPiggyBank.State);
        if (CurrentPiggyBank.Settings.Find(own) is not { } kind || state == PiggyBankState.GONE)
        {
            Close();
            return;
        }
        CurrentPiggyBank.LastShownStage = CurrentPiggyBank.Stage;
        var share = (float)own.currentAmount / kind.FullAmount;
        pig.Picture = CurrentPiggyBank.GetPicture(share);
        amount.Content = Gems(own.currentAmount);
        fillBar.SetTargetFillValue(share, force: true);
        firstMilestone.Rect!.AnchorMin = firstMilestone.Rect.AnchorMax = new((float)kind.MinAmountToBuy / kind.FullAmount, 0.5f);
        var isLeavingSoon = state == PiggyBankState.LAST_CHANCE;
        description.Content = isLeavingSoon
            ? GetText(CurrentPiggyBank.CanPlayerPay ? DESCRIPTION_LAST_CHANCE_LOCALIZATION_KEY : DESCRIPTION_WAITS_LOCALIZATION_KEY)
            : share >= 1 ? GetText(DESCRIPTION_FULL_LOCALIZATION_KEY) : GetText(DESCRIPTION_LOCALIZATION_KEY, Gems(kind.MinAmountToBuy));
        // the bank isn't filled any more, so the player's money is shown instead of the rules
        howToPlay.Content = isLeavingSoon
            ? IAPController.Instance.Account
            : GetText(HTP_DESCRIPTION_LOCALIZATION_KEY, Gems((int)kind.multiplierHC), Gems(kind.FullAmount));
        foreach (var part in (SceneObject[])[bundle.Object, doorway])
            part.SetActive(isLeavingSoon);
        scales.SetActive(!isLeavingSoon);
        (pig.Rect.AnchoredPosition, pig.Object.LocalScale) =
            isLeavingSoon ? (LeavingPosition, Vector3.One) : (PigPosition, new(EmptyScale + (1 - EmptyScale) * Math.Min(1, share)));
        timer.Object.SetActive(state == PiggyBankState.RUNNING);
        if (state == PiggyBankState.RUNNING)
            timer.SetTimer(kind.GetEnd(own), () => UpdateAfterPurchase().Forget(), TimeSpan.FromMinutes(kind.duration));
        iapButton.FillIAPButton(kind.gameProductId, bought => PlaySneezeAnimation(bought.Answer!.rewardsData).Forget(), label: GetText("piggy_tickle"));
        iapButton.SetEnabled(own.currentAmount >= kind.MinAmountToBuy && (!isLeavingSoon || CurrentPiggyBank.CanPlayerPay));
    }

    /// <summary>Updates the popup when the bank's time is over, but not during a purchase.</summary>
    async Task UpdateAfterPurchase()
    {
        while (iapButton.IsBuying)
            await Wait.NextFrame();
        if (!IsDestroyed && !isLeaving && DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == PageName)
            FillView();
    }

    /// <summary>Plays the animation after a purchase: a feather makes the pig sneeze, the gems fly out, and the pig leaves.</summary>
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
        var (place, height) = (pig.Rect, pig.Rect.AnchoredPosition.Y);
        await Wait.Seconds(0.7f);
        HelperCore.TriggerAudio("piggy_trot");
        pig.Object.LocalScale = new(-EmptyScale, EmptyScale, 1);
        _ = pig.Object.TweenValue(() => place.AnchoredPosition.X, -700,
            x => place.AnchoredPosition = new(x, height + 8 * MathF.Abs(MathF.Sin(x / 22))), LeavingSeconds, Ease.QuadIn);
        await Wait.Seconds(LeavingSeconds);
        if (DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == PageName)
            Close();
    }

    void SpawnGems()
    {
        var from = pig.Rect.AnchoredPosition + new Vector2(70, 20);
        for (var number = 0; number < GemsSeen; number++)
        {
            var gem = pig.Object.Parent!.Icon("hc", 30).Object.PinAt(new(0.5f), new(30), from);
            var (place, angle) = (gem.Rect!, MyRandom.Range(-0.4f, 1.2f));
            var way = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * MyRandom.Range(160, 330);
            var share = 0f;
            gem.TweenValue(() => share, 1, value =>
            {
                share = value;
                place.AnchoredPosition = from + way * value - new Vector2(0, 260 * value * value);
            }, 0.9f).OnEnd = gem.Destroy;
        }
    }

    /// <summary>Closes the popup. If the bank is about to leave and the player can pay for it, asks him first whether to give it up.</summary>
    public void ClosePopup()
    {
        if (!isLeaving && CurrentPiggyBank.State == PiggyBankState.LAST_CHANCE && CurrentPiggyBank.CanPlayerPay)
            Send(new TriggerOpenPopup(GoodbyeName));
        else
            Close();
    }

    static void Close() => Send(new TriggerClosePopup());
}
