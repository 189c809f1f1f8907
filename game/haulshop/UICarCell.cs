namespace Vantor;

/// <summary>Name and places of the car in view.</summary>
public class UICarCell : Component
{
    const string SlotsFormat = "00";

    public Text txtName = null!;
    public FillBar fillBar = null!;

    public void Fill(CarData car)
    {
        var settings = car.settingsCarData!;
        txtName.Content = settings.CarName;
        // a car that isn't owned yet shows what it comes with
        var slots = car.hasPurchased ? car.slots : settings.initialSlots;
        fillBar.SetTargetFillValue((float)slots / car.MaxSlots);
        fillBar.text!.Content = $"{slots.ToString(SlotsFormat)}/{car.MaxSlots.ToString(SlotsFormat)}";
    }
}
