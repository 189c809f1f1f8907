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
        var car = playerHaulShopScriptable.Value.Data.GetCarSelected();
        if (car is null)
            return;

        currentLevel.Content = HaulCarUpgradePopup.FormatLevel(car.GetLevelCar());
        currentSlots.Content = HaulCarUpgradePopup.FormatSlots(car.slots);
        HaulCarUpgradePopup.FillUpgradeButton(nextButton, car, BuyNextUpgrade);
        haulCar3dRenderer.LoadHaulCar3D(car.GetAddressCarHaul()).Forget();
    }

    /// <summary>Buys the next upgrade. This popup then opens again with the new values.</summary>
    void BuyNextUpgrade()
    {
        Close();
        Send(new TriggerHaulUpgradeCar());
    }

    /// <summary>Closes the popup. The new slot then flies to the sign with the car's capacity.</summary>
    public void Close()
    {
        haulCar3dRenderer.ReleaseItem3D();
        Send(new TriggerClosePopup());
        World.Scenes.Find<HaulView>()?.DoFeedbackUpgradeCar();
    }

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("car_increased").FillParent();
        var popup = root.Add<HaulCarIncreasedPopup>();
        var page = root.AddDialog(new(TextTables.Haul, "car_has_grown"), popup.BuildContent, width: 440, popup.Close).ConvertToPage(PageName);
        page.onEnterPage.Add(popup.FillView);
        return page;
    }

    void BuildContent(SceneObject panel)
    {
        haulCar3dRenderer = HaulCar3DUI.Build(panel.AddSunkenPanel(height: 230), size: 380);
        currentLevel = panel.AddEmptyText(Theme.Label with { FontSize = 18, Align = TextAlign.Centre });
        currentSlots = panel.AddEmptyText(Theme.Heading with { FontSize = 28, Align = TextAlign.Centre });

        nextButton = panel.AddCostButton(label: "", style: ButtonStyle.Accent, name: "buy next");
        nextButton.buttonUI.AddAccidentalTapGuard();
        var okLabel = new LocalizedText(TextTables.Common, "generic_ok");
        panel.AddActionButton(ButtonStyle.Primary, okLabel, Close).PressOnEnterKey();
    }
}
