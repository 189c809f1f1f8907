namespace Vantor.UI;

/// <summary>The popup that shows a car after its upgrade, and offers the next upgrade.</summary>
public class HaulCarIncreasedPopup : Component
{
    public const string PageName = "IN_POPUP_INCREASED_CAR";

    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> playerHaulShopScriptable = new();
    public Text currentLevel = null!, currentSlots = null!;
    public HaulCar3DUI haulCar3dRenderer = null!;
    public CostButtonUI nextButton = null!;

    public void FillView()
    {
        if (playerHaulShopScriptable.Value.Data.GetCarSelected() is not { } car)
            return;
        currentLevel.Content = HaulCarUpgradePopup.Level(car.GetLevelCar());
        currentSlots.Content = HaulCarUpgradePopup.Slots(car.slots);
        HaulCarUpgradePopup.FillUpgradeButton(nextButton, car, BuyNext);
        haulCar3dRenderer.LoadHaulCar3D(car.GetAddressCarHaul()).Forget();
    }

    /// <summary>Buys the next upgrade. This popup then opens again with the new values.</summary>
    void BuyNext()
    {
        Close();
        Send(new TriggerHaulUpgradeCar());
    }

    public void Close()
    {
        haulCar3dRenderer.ReleaseItem3D();
        Send(new TriggerClosePopup());
        World.Scenes.Find<HaulView>()?.DoFeedbackUpgradeCar();
    }

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("car_increased").FillParent();
        return root.Add<HaulCarIncreasedPopup>(popup =>
        {
            var page = root.Dialog(new(Texts.Haul, "car_has_grown"), panel =>
            {
                popup.haulCar3dRenderer = HaulCar3DUI.Build(panel.SunkenPanel(height: 230), 380);
                popup.currentLevel = panel.Text("", Theme.Label with { Size = 18, Align = TextAlign.Centre });
                popup.currentSlots = panel.Text("", Theme.Heading with { Size = 28, Align = TextAlign.Centre });
                popup.nextButton = panel.CostButton("", style: ButtonStyle.Go, name: "buy next");
                popup.nextButton.buttonUI.AddTapGuard();
                panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "generic_ok"), popup.Close).PressOnEnter();
            }, 440, popup.Close).AsPage(PageName);
            page.onEnterPage.Add(popup.FillView);
        }).Object.Get<UIPage>()!;
    }
}
