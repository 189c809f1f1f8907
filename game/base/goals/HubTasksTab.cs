namespace Vantor;

/// <summary>The pages of the tasks hub.</summary>
[TravelsByName(0)]
public enum HubTasksTab
{
    NONE = 0,
    BIG_TASKS = 1,
    MISSIONS = 2,
    SEASON_TASKS = 3,
    TASKS = 4,
}
