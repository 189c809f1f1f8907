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
    bool isCompleteFill;

    int CollectedValue { get => value; set => this.value = value; }

    /// <summary>How full the ring is at this moment of its animation.</summary>
    float RingFill { get => currentFillValue; set => currentFillValue = value; }

    /// <summary>True once the ring was full and its effects were played.</summary>
    bool HaveFullRingEffectsPlayed { get => isCompleteFill; set => isCompleteFill = value; }

    protected override void OnCreated() => fillBar.OnUpdateFillBar.Add(OnCompleteFill);

    protected override void OnDestroyed() => fillBar.OnUpdateFillBar.Remove(OnCompleteFill);

    public void Reset()
    {
        fillBar.ResetBar();
        CollectedValue = paidValue = profitValue = 0;
        RingFill = 0;
        StopFullRingEffects();
        UpdateDisplay();
    }

    /// <summary>Shows the new value of the collected items. The ring fills up over a short time.</summary>
    /// <param name="profitValue">The profit that the text shows. It is negative for a loss.</param>
    public void UpdateView(int value, int paidValue, int profitValue)
    {
        CollectedValue = value;
        this.paidValue = paidValue;
        this.profitValue = profitValue;

        // a paid value of 0 counts as 1, to avoid a division by zero
        fillBar.SetTargetFillValue(value / (float)Math.Max(1, paidValue));
        UpdateDisplay();
    }

    /// <summary>Called in each step of the ring's animation, and not only when the ring is full.</summary>
    void OnCompleteFill(float fillValue) => ShowRingFill(fillValue);

    /// <summary>Updates the colours when the ring has filled up a little more. Plays effects when it is full for the first time.</summary>
    void ShowRingFill(float newFill)
    {
        if (newFill == RingFill)
            return;

        RingFill = newFill;
        var isFull = newFill >= fillBar.GetFillBarMaxValue();
        if (isFull && !HaveFullRingEffectsPlayed)
            PlayFullRingEffects();
        UpdateDisplay();
    }

    void PlayFullRingEffects()
    {
        HaveFullRingEffectsPlayed = true;
        completeSliderFeedbacks.PlayFeedbacks();
    }

    void StopFullRingEffects()
    {
        if (HaveFullRingEffectsPlayed)
            completeSliderFeedbacks.StopFeedbacks();
        HaveFullRingEffectsPlayed = false;
    }

    /// <summary>Shows the profit or loss. Its colour, and that of the ring, depends on how full the ring is.</summary>
    void UpdateDisplay()
    {
        var hasLoss = CollectedValue < paidValue;
        profitArrowImage.Picture = hasLoss ? downArrow : upArrow;
        profitText.Content = HelperConvertAndFormat.FormatNumber(profitValue);

        var colour = fillBarColorByValue.GetColorForValue(RingFill);
        profitText.Tint = colour;
        fillBar.image!.Tint = colour;
    }
}
