namespace Vantor;

/// <summary>Shows the name and the number of slots of the car in view.</summary>
public class UICarCell : Component
{
    const string SlotsFormat = "00";

    public Text txtName = null!;
    public FillBar fillBar = null!;

    /// <summary>Lines that separate the slots.</summary>
    public Rect[] slotLines = [];

    public void Fill(CarData car)
    {
        var settings = car.settingsCarData!;
        txtName.Content = settings.CarName;
        // a car that the player doesn't own yet shows the slots that it comes with
        var slots = (car.hasPurchased ? car.slots : settings.initialSlots) + HaulShopExtensions.DealerSlots;
        var most = car.MaxSlots + HaulShopExtensions.DealerSlots;
        fillBar.SetTargetFillValue((float)slots / most);
        for (var mark = 0; mark < slotLines.Length; mark++)
        {
            slotLines[mark].Object.SetActive(mark + 1 < most);
            slotLines[mark].AnchorMin = new((mark + 1f) / most, 0);
            slotLines[mark].AnchorMax = new((mark + 1f) / most, 1);
        }
        fillBar.text!.Content = $"{slots.ToString(SlotsFormat)}/{most.ToString(SlotsFormat)}";
    }

    /// <summary>Shakes the bar when slots have been added.</summary>
    public void PlayUpgradeAnimation()
    {
        var bar = fillBar.Object;
        bar.TweenValue(static () => 0f, 1, share => bar.LocalScale = new(1 + 0.07f * MathF.Sin(share * MathF.PI * 3) * (1 - share)), 0.4f, Ease.Linear);
    }
}
