namespace Vantor;

/// <summary>The tabs of the notice board. Each shows one kind of goals.</summary>
[SerializedByName(0)]
public enum HubTasksTab
{
    NONE = 0,
    BIG_TASKS = 1,
    MISSIONS = 2,
    SEASON_TASKS = 3,
    TASKS = 4,
}

/// <summary>Finds the tab of the notice board that belongs to a toast notification.</summary>
public static class HubTasksTabExtensions
{
    extension(HelperConvertAndFormat)
    {
        /// <summary>Returns the tab of the notice board that shows the same goals as a toast notification.</summary>
        public static HubTasksTab HubNotificationToTab(ToastNotificationType type) => type switch
        {
            ToastNotificationType.BIG_TASKS => HubTasksTab.BIG_TASKS,
            ToastNotificationType.MISSIONS => HubTasksTab.MISSIONS,
            ToastNotificationType.SEASON_TASKS => HubTasksTab.SEASON_TASKS,
            ToastNotificationType.TASKS or ToastNotificationType.DAILY_TASKS => HubTasksTab.TASKS,
            _ => HubTasksTab.NONE,
        };
    }
}
