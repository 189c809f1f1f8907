namespace Vantor.UI;

/// <summary>Shows what a car has become.</summary>
public class HaulCarIncreasedPopup : Component
{
    public const string PageName = "IN_POPUP_INCREASED_CAR";

    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> playerHaulShopScriptable = new();
    public Text currentLevel = null!, currentSlots = null!;
    public HaulCar3DUI haulCar3dRenderer = null!;

    public void FillView()
    {
        if (playerHaulShopScriptable.Value.Data.GetCarSelected() is not { } car)
            return;
        currentLevel.Content = HaulCarUpgradePopup.Level(car.GetLevelCar());
        currentSlots.Content = HaulCarUpgradePopup.Slots(car.slots);
        haulCar3dRenderer.LoadHaulCar3D(car.GetAddressCarHaul()).Forget();
    }

    public void Close()
    {
        haulCar3dRenderer.ReleaseItem3D();
        Send(new TriggerClosePopup());
        World.Scenes.Find<HaulView>()?.DoFeedbackUpgradeCar();
    }

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("car_increased").Filling();
        return home.Add<HaulCarIncreasedPopup>(popup =>
        {
            var page = home.Dialog(new(Texts.Haul, "car_has_grown"), panel =>
            {
                popup.haulCar3dRenderer = HaulCar3DUI.Build(panel.Well(height: 230), 380);
                popup.currentLevel = panel.Text("", Theme.Label with { Size = 18, Align = TextAlign.Centre });
                popup.currentSlots = panel.Text("", Theme.Heading with { Size = 28, Align = TextAlign.Centre });
                panel.ActionButton(Style.Buy, new LocalizedText(Texts.Base, "generic_ok"), popup.Close).OnEnter();
            }, 440, popup.Close).Page(PageName);
            page.onEnterPage.Add(popup.FillView);
        }).Object.Get<UIPage>()!;
    }
}
