namespace Vantor;

/// <summary>Plays effects above a building. They show whether the building's workers are busy or idle.</summary>
public class BuildingActivityComponent : Component
{
    public List<ActivityData> buildingActivitiesData = [];

    BuildingActivity currentBuildingActivity;

    public BuildingActivity GetCurrentBuildingActivity() => currentBuildingActivity;

    /// <summary>Plays the effects of the new activity, and stops those of all others.</summary>
    public void SetBuildingActivity(BuildingActivity buildingActivity)
    {
        if (buildingActivity == currentBuildingActivity)
            return;

        currentBuildingActivity = buildingActivity;
        foreach (var (activity, feedback) in buildingActivitiesData)
        {
            if (activity == buildingActivity)
                feedback.PlayFeedback();
            else
                feedback.StopFeedback();
        }
    }
}

/// <summary>The effect that a building plays during one activity.</summary>
public record ActivityData(BuildingActivity buildingActivity, BaseFeedback feedbackActivity);
