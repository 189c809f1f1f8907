namespace Vantor;

/// <summary>Button that opens the list of the city's incomes. It is hidden while the city has none.</summary>
public sealed class CityIncomeButtonController : Component
{
    public BaseTransition iconTransition = null!;

    readonly Listeners listeners = new();

    public static void AddIncomesButton(SceneObject column)
    {
        var button = column.AddScreenEdgeButton(icon: "sc", CityPanelFactory.GetCityText("incomes"), static () => CityPages.OpenPage(CityPages.CityIncome));
        // a badge with the number of incomes that can be collected, and a "new" mark until the player opens the page for the first time
        NotificationWithNumberTriggerComponent.AddToButton<IncomeNotificationTrigger>(button);
        NotificationUI.AddToButton(button, key: "seen_incomes", CityPages.CityIncome);

        // adds this component to the column, because on the button itself it would receive no events while the button is hidden
        column.Add<CityIncomeButtonController>(controller => controller.iconTransition = BuildingMenuPartFactory.AddCollapsingFade(button.Object));
    }

    protected override void OnCreated()
    {
        listeners.Add<OnPlayerDataChanged>(_ => UpdateButtonState());
        UpdateButtonState();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void UpdateButtonState() => iconTransition.DoTween(GameData.PlayerCity.HasIncomeBuildings());
}
