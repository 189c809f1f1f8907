using Oskel.Events;
using Vantor.Events;
using Vantor.RuntimeData;
using Vantor.SettingsData;

namespace Vantor.Helper;

public static partial class HelperCity
{
    static bool IsVisiting => Containers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity;

    /// <summary>Whether a building can rise further and is the player's own.</summary>
    public static bool ShouldShowUpgradeButton(SettingsBuildingPathScriptable? path, int currentLevel) =>
        !IsVisiting && path?.Data.GetSettingsBuildingByLevel(currentLevel + 1) is not null;

    /// <summary>Whether a building has reached its top and is the player's own.</summary>
    public static bool ShouldShowBenefitsButton(SettingsBuildingPathScriptable? path, int currentLevel) =>
        !IsVisiting && path?.Data.GetLastLevel()?.Data.level == currentLevel;

    /// <summary>Hides all pages and ends the upgrade.</summary>
    public static void TriggerCompleteUpgrade()
    {
        EventManager.Instance.DispatchEvent(new TriggerChangePage(""));
        EventManager.Instance.DispatchEvent(new TriggerUpgradeCompleteBuilding());
    }
}
