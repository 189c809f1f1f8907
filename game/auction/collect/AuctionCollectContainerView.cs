namespace Vantor.UI;

/// <summary>
/// Compares the value of the items collected from a storage unit with the price paid for the unit. A ring fills up until the value reaches the price. A
/// text shows the profit or loss.
/// </summary>
public class AuctionCollectContainerView : Component
{
    public FillBar fillBar = null!;
    public Text profitText = null!;

    public Image profitArrowImage = null!;
    public Picture? upArrow, downArrow;
    public ColorByValue fillBarColorByValue = null!;
    public FeedbacksSystem completeSliderFeedbacks = null!;

    int value, paidValue, profitValue;
    float currentFillValue;

    /// <summary>True once the ring was full and its effects were played.</summary>
    bool isCompleteFill;

    protected override void OnCreated() => fillBar.OnUpdateFillBar.Add(OnCompleteFill);

    protected override void OnDestroyed() => fillBar.OnUpdateFillBar.Remove(OnCompleteFill);

    public void Reset()
    {
        fillBar.ResetBar();
        value = paidValue = profitValue = 0;
        currentFillValue = 0;
        StopFullRingEffects();
        UpdateDisplay();
    }

    /// <summary>Shows the new value of the collected items. The ring fills up over a short time.</summary>
    /// <param name="profitValue">The profit that the text shows. It is negative for a loss.</param>
    public void UpdateView(int value, int paidValue, int profitValue)
    {
        this.value = value;
        this.paidValue = paidValue;
        this.profitValue = profitValue;

        // a paid value of 0 counts as 1, to avoid a division by zero
        fillBar.SetTargetFillValue(value / (float)Math.Max(1, paidValue));
        UpdateDisplay();
    }

    /// <summary>Called each time the ring has filled up a little more. Plays an effect when it is full for the first time.</summary>
    void OnCompleteFill(float fillValue)
    {
        if (fillValue == currentFillValue)
            return;

        currentFillValue = fillValue;
        var isFull = fillValue >= fillBar.GetFillBarMaxValue();
        var haveEffectsPlayed = isCompleteFill;
        if (isFull && !haveEffectsPlayed)
            PlayFullRingEffects();
        UpdateDisplay();
    }

    void PlayFullRingEffects()
    {
        isCompleteFill = true;
        completeSliderFeedbacks.PlayFeedbacks();
    }

    void StopFullRingEffects()
    {
        if (isCompleteFill)
            completeSliderFeedbacks.StopFeedbacks();
        isCompleteFill = false;
    }

    void UpdateDisplay()
    {
        var hasLoss = value < paidValue;
        profitArrowImage.Picture = hasLoss ? downArrow : upArrow;
        profitText.Content = HelperConvertAndFormat.FormatNumber(profitValue);

        var colour = fillBarColorByValue.GetColorForValue(currentFillValue);
        profitText.Tint = colour;
        fillBar.image!.Tint = colour;
    }
}
