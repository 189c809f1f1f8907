namespace Vantor;

/// <summary>Opens the city's main page when the city appears. If the player left a building's page to go to another building, goes to that building.</summary>
public class CityBuildingStarterPage : Component
{
    readonly Listeners listeners = new();
    bool hasStarted;

    /// <summary>True if a building has to show its new level before the city's main page opens.</summary>
    static bool HasPendingUpgrade => GameData.UpgradingBuilding is { buildingSaveData: not null, forceUpgrade: true };

    protected override void OnCreated() => listeners.Add<TriggerActionBeforeCloseBuildingMenu>(static _ => DoActionBeforeCloseBuildingMenu());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted()
    {
        hasStarted = true;
        // opens the first page here and not in OnEnabled, because the city's pages can't receive events earlier
        CheckPage();
    }

    protected override void OnEnabled()
    {
        if (hasStarted)
            OpenPageNextFrame().Forget();
    }

    /// <summary>Opens the city's page one frame after the city was shown again, because its pages can't receive events earlier.</summary>
    async Task OpenPageNextFrame()
    {
        await Wait.NextFrame();
        if (IsActiveAndEnabled)
            CheckPage();
    }

    /// <summary>Opens the city's main page, unless a building first shows its new level, or the player is on the way to another place.</summary>
    static void CheckPage()
    {
        if (HasPendingUpgrade)
            GameData.City.ResetActionBeforeCloseBuildingMenu();
        else if (HelperCity.IsPassingThroughCity)
            HelperCity.HidePagesExceptTopBar();
        else
            HelperCity.GoToCityPage();
    }

    /// <summary>Carries out what the player chose before the city was shown, such as going to another building.</summary>
    public static void DoActionBeforeCloseBuildingMenu()
    {
        if (GameData.City.currentActionBeforeClose is not { } action)
            return;

        GameData.City.ResetActionBeforeCloseBuildingMenu();
        HelperCity.DoActionBeforeCloseBuildingMenu(action);
    }
}
