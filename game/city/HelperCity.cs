using Oskel.Events;
using Vantor.RuntimeData;

namespace Vantor.Helper;

/// <summary>Brings the player to places of the city.</summary>
public static partial class HelperCity
{
    public static void GoToCityPage() => EventManager.Instance.DispatchEvent(
        new TriggerChangePage(Containers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity ? "IN_VISIT_CITY" : "IN_MAIN_MENU"));
}
