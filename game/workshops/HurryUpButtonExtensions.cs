namespace Vantor;

/// <summary>Sets up the buttons with which the player shortens the work in a workshop.</summary>
static class HurryUpButtonExtensions
{
    /// <summary>Lets the player pay gems to finish the work at once. The price falls as less time is left.</summary>
    public static void OfferToFinishForGems(this CostButtonUI button, Action onPaid, string text, DateTime? workEndTime) =>
        button.FillCheckTimeHcCostButton(onPaid, text, workEndTime);
}
