namespace Vantor;

/// <summary>Shows the name and the number of slots of one haul car.</summary>
public class UICarCell : Component
{
    const string SlotsFormat = "00";

    public Text txtName = null!;
    public FillBar fillBar = null!;

    /// <summary>Lines on the bar that separate the slots.</summary>
    public AnchoredRect[] slotSeparators = [];

    public void Fill(CarData car)
    {
        var settings = car.settingsCarData!;
        txtName.Content = settings.CarName;

        // a car that the player doesn't own yet shows its initial number of slots
        var slots = (car.hasPurchased ? car.slots : settings.initialSlots) + HaulShopExtensions.ExtraSlotsFromCarDealerBuilding;
        var maxSlots = car.MaxSlots + HaulShopExtensions.ExtraSlotsFromCarDealerBuilding;
        fillBar.SetTargetFillValue((float)slots / maxSlots);
        for (var lineIndex = 0; lineIndex < slotSeparators.Length; lineIndex++)
        {
            slotSeparators[lineIndex].Object.SetActive(lineIndex + 1 < maxSlots);
            slotSeparators[lineIndex].AnchorMin = new((lineIndex + 1f) / maxSlots, 0);
            slotSeparators[lineIndex].AnchorMax = new((lineIndex + 1f) / maxSlots, 1);
        }

        fillBar.text!.Content = $"{slots.ToString(SlotsFormat)}/{maxSlots.ToString(SlotsFormat)}";
    }

    /// <summary>Lets the bar with the slots pulse after the player has bought more slots.</summary>
    public void PlayUpgradeAnimation()
    {
        var bar = fillBar.Object;
        bar.TweenValue(static () => 0f, 1, value => bar.LocalScale = new(1 + 0.07f * MathF.Sin(value * MathF.PI * 3) * (1 - value)), 0.4f, Ease.Linear);
    }
}
