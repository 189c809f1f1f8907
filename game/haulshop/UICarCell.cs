namespace Vantor;

/// <summary>Shows the name and the number of slots of one haul car.</summary>
public class UICarCell : Component
{
    /// <summary>Two digits, so that the text on the bar always has the same width.</summary>
    const string SlotsFormat = "00";

    const float PulseSeconds = 0.4f, MaxPulseGrowth = 0.07f;

    public Text txtName = null!;

    /// <summary>A bar that is filled up to the car's number of slots. Its full length stands for the slots that the car has after all upgrades.</summary>
    public FillBar fillBar = null!;

    /// <summary>Lines on the bar that separate the slots.</summary>
    public AnchoredRect[] slotSeparators = [];

    /// <summary>Shows the car's name, its number of slots, and the number that it has after all upgrades.</summary>
    public void Fill(CarData car)
    {
        var settings = car.settingsCarData!;
        txtName.Content = settings.CarName;

        // a car that the player doesn't own yet shows its initial number of slots
        var carSlots = car.hasPurchased ? car.slots : settings.initialSlots;

        // the car dealer in the player's city adds the same number of slots to every car
        var extraSlots = HaulShopExtensions.ExtraSlotsFromCarDealerBuilding;
        var currentSlots = carSlots + extraSlots;
        var slotsAfterAllUpgrades = car.MaxSlots + extraSlots;

        fillBar.SetTargetFillValue((float)currentSlots / slotsAfterAllUpgrades);
        PlaceSlotSeparators(slotsAfterAllUpgrades);
        fillBar.text!.Content = $"{currentSlots.ToString(SlotsFormat)}/{slotsAfterAllUpgrades.ToString(SlotsFormat)}";
    }

    /// <summary>Divides the bar into equal slots. Hides the lines that aren't needed for this number of slots.</summary>
    void PlaceSlotSeparators(int slotCount)
    {
        for (var index = 0; index < slotSeparators.Length; index++)
        {
            var separator = slotSeparators[index];
            var slotsBeforeLine = index + 1;
            separator.Object.SetActive(slotsBeforeLine < slotCount);

            // the line's position on the bar, from 0 at the left end to 1 at the right end
            var position = (float)slotsBeforeLine / slotCount;
            separator.AnchorMin = new(position, 0);
            separator.AnchorMax = new(position, 1);
        }
    }

    /// <summary>Lets the bar with the slots pulse after the player has bought more slots.</summary>
    public void PlayUpgradeAnimation()
    {
        var bar = fillBar.Object;
        bar.TweenValue(static () => 0f, 1, SetPulseProgress, PulseSeconds, Ease.Linear);

        // the bar grows, shrinks and grows again, each time a little less, until it has its normal size
        void SetPulseProgress(float progress)
        {
            var growth = MaxPulseGrowth * MathF.Sin(progress * MathF.PI * 3) * (1 - progress);
            bar.LocalScale = new(1 + growth);
        }
    }
}
