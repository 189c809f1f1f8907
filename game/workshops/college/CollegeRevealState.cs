namespace Vantor.College;

/// <summary>The page for one result of an appraisal. A stamp falls on the item's card, then the item's value changes.</summary>
public partial class CollegeRevealState : Component
{
    /// <summary>How often a replica can be appraised again. The server has the same limit.</summary>
    const int MaxRetries = 1;

    const float StampFallSeconds = 0.2f, StampStartScale = 3.4f;

    /// <summary>The size to which the item's card grows before the stamp falls.</summary>
    const float CardScaleBeforeStamp = 1.06f;

    /// <summary>The time between the moment when the stamp hits the card and the moment when the column beside it appears.</summary>
    const float SecondsBeforeResultColumn = 0.4f;

    static readonly Vector3 maxShakeOffset = new(9, 9, 0);

    /// <summary>How far the card trembles before the stamp falls.</summary>
    static readonly Vector3 maxTrembleOffset = new(2.5f, 2.5f, 0);

    public GroupTransition groupTransition = null!;
    public UIItemCard itemCard = null!;

    /// <summary>Shows the stories about the item, including the story that this appraisal has unlocked. Null if the item is a replica.</summary>
    public ItemLoreView? loreView;
    public Text oldNetworthValue = null!, oldPriceValue = null!;
    public UpdatableValueSimple networthValue = null!, priceValue = null!;

    /// <summary>The button that pays for another appraisal, and the text above it. Null unless this is the page for a replica.</summary>
    public CostButtonUI? retryButton;
    public Text? failedRevealText;
    public SceneObject stamp = null!;
    public ButtonUI collectButton = null!;
    public Confetti? confetti;

    CollegeRevealItemMenu collegeRevealItemMenu = null!;
    AppraisalResultStyle style = null!;
    Image[] lightRays = [];

    /// <summary>The column beside the item's card, with the result, the item's new values and the buttons.</summary>
    ResultColumn resultColumn = null!;

    /// <summary>True if the player has skipped the pause before the stamp falls.</summary>
    bool skipped;

    public AppraisalStatus status => style.Status;

    /// <summary>Opens the page with the item as it was before the appraisal. Then the stamp reveals the result.</summary>
    public void Enter(CollegeSlotData slot)
    {
        var item = slot.item!;
        itemCard.Fill(item).Forget();
        FillLore(item);
        UpdateValues(item);
        FillRetryButton(slot);

        // neither the column nor the colour of the light may reveal the result before the stamp does
        resultColumn.Hide();
        SetLightColour(initialLightColour);

        // the page appears at once, because the view that has presented the item shows the same card at the same place
        groupTransition.SetState(true);
        collegeRevealItemMenu.itemRevealView.ContinueOnCard(itemCard);

        // a tap during the animation sets this flag, to skip the pause before the stamp falls
        skipped = false;
        StartRoutine(nameof(StampRoutine), StampRoutine(item));
    }

    /// <summary>Closes the page immediately, even during the animation.</summary>
    public void Exit()
    {
        StopRoutine(nameof(StampRoutine));
        groupTransition.SetState(false);
        itemCard.Dispose();
    }

    /// <summary>Fills the view of the item's stories, unless this is the page for a replica. Hides the view if there are no stories about this item.</summary>
    void FillLore(RuntimeItemData item)
    {
        if (loreView is null)
            return;

        var hasLore = item.Definition.HasLore();
        loreView.Object.SetActive(hasLore);
        if (!hasLore)
            return;

        // each appraisal unlocks another story, but the catalog only counts it after the player has collected the item
        var catalogEntry = GameData.Catalog.GetCatalogSaveDataByItemConfigId(item.itemConfigId);
        var countInCatalog = catalogEntry?.numLore ?? 0;
        var unlockedStoryCount = Math.Min(countInCatalog + 1, item.Definition.numLore);
        loreView.Fill(item.itemConfig!, unlockedStoryCount);
    }

    /// <summary>Fills both the old and the new values with those before the appraisal. The new ones change after the stamp has fallen.</summary>
    void UpdateValues(RuntimeItemData item)
    {
        oldNetworthValue.Content = HelperConvertAndFormat.FormatNumber(item.Networth);
        oldPriceValue.Content = HelperConvertAndFormat.FormatNumber(item.price);
        ShowImmediately(networthValue, item.Networth);
        ShowImmediately(priceValue, item.price);
    }

    /// <summary>Shows a value without counting up or down to it.</summary>
    static void ShowImmediately(UpdatableValueSimple number, int value)
    {
        number.SetValue(value);
        number.SetDisplayedValue(value);
    }

    /// <summary>On the page for a replica, fills the button for another appraisal and the text above it. Hides the button if no retry is left.</summary>
    void FillRetryButton(CollegeSlotData slot)
    {
        if (retryButton is null)
            return;

        var canRetry = slot.retries < MaxRetries;
        retryButton.Object.SetActive(canRetry);
        if (canRetry)
            ShowChanceOfAuthenticItem();
        else
            failedRevealText?.Localize(new(TextTables.WorkshopsTableName, "college_replica_text"));

        var buttonText = StringTables.Get(TextTables.WorkshopsTableName, "college_retry");
        retryButton.FillCheckCostButton(() => collegeRevealItemMenu.Retry().Forget(), buttonText, RetryPrice);
    }

    static SettingsCollegeData Settings => GameData.Get<SettingsCollegeScriptable>().Data;

    static CostData RetryPrice => Currencies.CreateCost(CurrencyType.HC, Settings.rerollCostIncrement);

    /// <summary>Says that the item looks like a replica, and how likely it is that another appraisal finds it authentic.</summary>
    void ShowChanceOfAuthenticItem()
    {
        var authenticPercent = (int)MathF.Round(Settings.ChanceOfReal * 100);
        failedRevealText?.Localize(new(TextTables.WorkshopsTableName, "college_replica_retry"), HelperConvertAndFormat.FormatPercent(authenticPercent));
    }

    void SetLightColour(Colour colour)
    {
        foreach (var ray in lightRays)
            ray.Tint = colour;
    }

    /// <summary>Waits for a moment, lets the stamp fall on the item's card, and then shows the item's new net worth and price.</summary>
    IEnumerator StampRoutine(RuntimeItemData item)
    {
        stamp.SetActive(false);
        itemCard.Object.LocalScale = Vector3.One;
        itemCard.Object.TweenScale(new(CardScaleBeforeStamp), style.PauseSeconds, Ease.SineInOut);
        itemCard.Object.TweenPositionShake(style.PauseSeconds, maxTrembleOffset, fades: false);

        // the player can skip this pause
        for (var remainingSeconds = style.PauseSeconds; remainingSeconds > 0 && !skipped; remainingSeconds -= World.Time.DeltaSeconds)
            yield return null;

        stamp.SetActive(true);
        stamp.LocalScale = new(StampStartScale);
        stamp.TweenScale(Vector3.One, StampFallSeconds, Ease.QuadIn);
        yield return new WaitSeconds(StampFallSeconds);

        ShowStampImpact(item);
        yield return new WaitSeconds(SecondsBeforeResultColumn);

        // the old values count up or down to the new ones
        resultColumn.FadeIn();
        const float maxCountSeconds = 0.8f;
        networthValue.CountTo(HelperCore.CalcNetworthItem(item.itemConfig, item.state, style.Status), maxCountSeconds);
        priceValue.CountTo(GetNewPrice(item), maxCountSeconds);
    }

    /// <summary>Lets the stamp hit the item's card: the card shakes and shows the appraised item, and the light gets the colour of the result.</summary>
    void ShowStampImpact(RuntimeItemData item)
    {
        Send(new TriggerAudio(new() { audioClip = style.StampSound, audioType = AudioType.SFX }));
        World.Tweens.SkipToEnd(itemCard.Object);
        var appraisedItem = CreateAppraisedItem(item);
        itemCard.Fill(appraisedItem).Forget();
        itemCard.Object.TweenScale(Vector3.One, StampFallSeconds, Ease.BackOut);
        itemCard.Object.TweenPositionShake(seconds: 0.3f, maxShakeOffset);
        SetLightColour(style.LightColour);
        collegeRevealItemMenu.ShowExpertReaction(isAuthentic: style.Status != AppraisalStatus.REPLICA);
        confetti?.Play();
    }

    /// <summary>Returns a copy of the item with its new status and price.</summary>
    RuntimeItemData CreateAppraisedItem(RuntimeItemData item)
    {
        var appraisedItem = item.Copy();
        appraisedItem.appraisalStatus = style.Status;
        appraisedItem.price = GetNewPrice(item);
        return appraisedItem;
    }

    int GetNewPrice(RuntimeItemData item) => HelperCore.CalcPriceItem(item.itemConfig, item.state, style.Status);

    /// <summary>Skips the pause before the stamp falls.</summary>
    public void SkipAnimation() => skipped = true;

    string FormatNumberNetworth(int value) => FormatChangedValue(value, collegeRevealItemMenu.itemNetworth);

    string FormatNumberPrice(int value) => FormatChangedValue(value, collegeRevealItemMenu.itemPrice);

    /// <summary>Formats a number, followed by an arrow if it is higher or lower than before.</summary>
    static string FormatChangedValue(int value, int previousValue)
    {
        var number = HelperConvertAndFormat.FormatNumber(value);
        if (value == previousValue)
            return number;

        var arrow = value > previousValue ? EnumIcons.UP : EnumIcons.DOWN;
        return number + HelperConvertAndFormat.GetTextIcon(arrow);
    }
}
