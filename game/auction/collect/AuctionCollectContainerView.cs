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

    protected override void OnCreated() => fillBar.OnUpdateFillBar.Add(OnCompleteFill);

    protected override void OnDestroyed() => fillBar.OnUpdateFillBar.Remove(OnCompleteFill);

    public void Reset()
    {
        fillBar.ResetBar();
        value = paidValue = profitValue = 0;
        currentFillValue = 0;
        if (isCompleteFill)
            completeSliderFeedbacks.StopFeedbacks();
        isCompleteFill = false;
        UpdateDisplay();
    }

    public void UpdateView(int value, int paidValue, int profitValue)
    {
        this.value = value;
        this.paidValue = paidValue;
        this.profitValue = profitValue;
        fillBar.SetTargetFillValue(value / (float)Math.Max(1, paidValue));
        UpdateDisplay();
    }

    void OnCompleteFill(float fillValue)
    {
        if (fillValue == currentFillValue)
            return;

        if (fillValue >= fillBar.GetFillBarMaxValue() && !isCompleteFill)
        {
            isCompleteFill = true;
            completeSliderFeedbacks.PlayFeedbacks();
        }

        currentFillValue = fillValue;
        UpdateDisplay();
    }

    void UpdateDisplay()
    {
        var colour = fillBarColorByValue.GetColorForValue(currentFillValue);
        profitText.Content = HelperConvertAndFormat.FormatNumber(profitValue);
        profitText.Tint = fillBar.image!.Tint = colour;
        profitArrowImage.Picture = value < paidValue ? downArrow : upArrow;
    }
}
