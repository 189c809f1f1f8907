namespace Vantor.College;

/// <summary>The page for one result of an appraisal. A stamp falls on the item's card, then the item's value changes.</summary>
public partial class CollegeRevealState : Component
{
    const float FallSeconds = 0.2f, StampHeight = 3.4f, PauseScale = 1.06f, SecondsAfterStamp = 0.4f, NewValuesSeconds = 0.3f;
    static readonly Vector3 shakeAngles = new(9, 9, 0);

    public GroupTransition groupTransition = null!;
    public UIItemCard itemCard = null!;

    /// <summary>Shows the stories about the item, including the story that this appraisal has unlocked. Null if the item is a replica.</summary>
    public ItemLoreView? loreView;
    public Text oldNetworthValue = null!, oldPriceValue = null!;
    public UpdatableValueSimple networthValue = null!, priceValue = null!;
    public CostButtonUI? retryButton;
    public Text? failedRevealText;
    public SceneObject stamp = null!;
    public ButtonUI collectButton = null!;
    public Confetti? confetti;

    CollegeRevealItemMenu collegeRevealItemMenu = null!;
    AppraisalResultStyle style = null!;
    Image[] lightRays = [];
    CanvasGroup newValuesGroup = null!;
    bool skipped;

    public AppraisalStatus status => style.Status;

    public void Enter(CollegeSlotData slot)
    {
        var item = slot.item!;
        skipped = false;
        itemCard.Fill(item).Forget();
        FillLore(item);
        UpdateValues(item);
        FillRetryButton(slot);
        ShowNewValues(false);
        Array.ForEach(lightRays, static beam => beam.Tint = initialLightColour);
        groupTransition.DoTween(true);
        StartRoutine(nameof(StampRoutine), StampRoutine(item));
    }

    public void Exit()
    {
        StopRoutine(nameof(StampRoutine));
        groupTransition.SetState(false);
        itemCard.Dispose();
    }

    void FillLore(RuntimeItemData item)
    {
        if (loreView is null)
            return;

        loreView.Object.SetActive(item.Definition.HasLore());
        if (!item.Definition.HasLore())
            return;

        var known = DataContainers.Get<RuntimeCatalogScriptable>().Data.GetCatalogSaveDataByItemConfigId(item.itemConfigId)?.numLore ?? 0;
        loreView.Fill(item.itemConfig!, Math.Clamp(known + 1, 0, item.Definition.numLore));
    }

    void UpdateValues(RuntimeItemData item)
    {
        oldNetworthValue.Content = HelperConvertAndFormat.FormatNumber(item.Networth);
        oldPriceValue.Content = HelperConvertAndFormat.FormatNumber(item.price);
        networthValue.SetValue(item.Networth);
        networthValue.SetDisplayedValue(item.Networth);
        priceValue.SetValue(item.price);
        priceValue.SetDisplayedValue(item.price);
    }

    void FillRetryButton(CollegeSlotData slot)
    {
        if (retryButton is null)
            return;

        var canRetry = slot.retries < 1;
        var rules = DataContainers.Get<SettingsCollegeScriptable>().Data;
        retryButton.Object.SetActive(canRetry);
        failedRevealText?.Localize(new(TextTables.WorkshopsTableName, canRetry ? "college_replica_retry" : "college_replica_text"),
            HelperConvertAndFormat.FormatPercent((int)MathF.Round(rules.ChanceOfReal * 100)));
        retryButton.FillCheckCostButton(() => collegeRevealItemMenu.Retry().Forget(), StringTables.Get(TextTables.WorkshopsTableName, "college_retry"),
            Currencies.CreateCost(CurrencyType.HC, rules.rerollCostIncrement));
    }

    /// <summary>
    /// Shows or hides the item's new values.
    /// They are hidden until the animation has shown the result of the appraisal, because they would reveal it.
    /// </summary>
    void ShowNewValues(bool isShown)
    {
        var row = itemCard.Object.Parent!.Rect!;
        World.Tweens.Kill(newValuesGroup);
        newValuesGroup.CatchesTouches = isShown;
        Show(0);
        if (isShown)
        {
            // the buttons take no taps for a moment, because the player may still be tapping to skip the animation
            newValuesGroup.Object.GetAllInBranch<AccidentalTapGuard>().ForEach(static button => button.Restart());
            newValuesGroup.TweenValue(() => newValuesGroup.Alpha, 1, Show, NewValuesSeconds);
        }

        void Show(float progress)
        {
            newValuesGroup.Alpha = progress;
            row.AnchoredPosition = new((1 - progress) * (WorkshopResultPageFactory.ColumnWidth + Theme.SpacingXL) / 2, 0);
        }
    }

    /// <summary>Waits for a moment, lets the stamp fall, and then shows the item's new net worth and price.</summary>
    IEnumerator StampRoutine(RuntimeItemData item)
    {
        stamp.SetActive(false);
        itemCard.Object.LocalScale = Vector3.One;
        itemCard.Object.TweenScale(new(PauseScale), style.PauseSeconds, Ease.SineInOut);
        for (var remainingSeconds = style.PauseSeconds; remainingSeconds > 0 && !skipped; remainingSeconds -= World.Time.DeltaSeconds)
            yield return null;
        stamp.SetActive(true);
        stamp.LocalScale = new(StampHeight);
        stamp.TweenScale(Vector3.One, FallSeconds, Ease.QuadIn);
        yield return new WaitSeconds(FallSeconds);
        Send(new TriggerAudio(new() { audioClip = style.Sound, audioType = AudioType.SFX }));
        World.Tweens.Kill(itemCard.Object);
        itemCard.Fill(CreateAppraisedItem(item)).Forget();
        itemCard.Object.TweenScale(Vector3.One, FallSeconds, Ease.BackOut);
        itemCard.Object.TweenPositionShake(0.3f, shakeAngles);
        Array.ForEach(lightRays, beam => beam.Tint = style.LightColour);
        confetti?.Play();
        yield return new WaitSeconds(SecondsAfterStamp);
        ShowNewValues(true);
        networthValue.SetValue(HelperCore.CalcNetworthItem(item.itemConfig, item.state, style.Status));
        priceValue.SetValue(HelperCore.CalcPriceItem(item.itemConfig, item.state, style.Status));
    }

    /// <summary>Returns a copy of the item with its new status and price.</summary>
    RuntimeItemData CreateAppraisedItem(RuntimeItemData item)
    {
        var appraisedItem = item.Copy();
        appraisedItem.appraisalStatus = style.Status;
        appraisedItem.price = HelperCore.CalcPriceItem(item.itemConfig, item.state, style.Status);
        return appraisedItem;
    }

    /// <summary>Skips the pause before a stamp with the result falls on the appraised item.</summary>
    public void SkipAnimation() => skipped = true;

    string FormatNumberNetworth(int value) => FormatChangedValue(value, collegeRevealItemMenu.itemNetworth);

    string FormatNumberPrice(int value) => FormatChangedValue(value, collegeRevealItemMenu.itemPrice);

    /// <summary>Formats a number, followed by an arrow if it is higher or lower than before.</summary>
    static string FormatChangedValue(int value, int previousValue) =>
        HelperConvertAndFormat.FormatNumber(value)
        + (value == previousValue ? "" : HelperConvertAndFormat.GetTextIcon(value > previousValue ? EnumIcons.UP : EnumIcons.DOWN));
}
