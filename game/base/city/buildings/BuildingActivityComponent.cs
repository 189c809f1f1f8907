namespace Vantor;

/// <summary>Shows on a building whether its people work or wait.</summary>
public class BuildingActivityComponent : Component
{
    public List<ActivityData> buildingActivitiesData = [];

    BuildingActivity currentBuildingActivity;

    public BuildingActivity GetCurrentBuildingActivity() => currentBuildingActivity;

    public void SetBuildingActivity(BuildingActivity buildingActivity)
    {
        if (buildingActivity == currentBuildingActivity)
            return;
        currentBuildingActivity = buildingActivity;
        foreach (var (activity, feedback) in buildingActivitiesData)
            if (activity == buildingActivity)
                feedback.PlayFeedback();
            else
                feedback.StopFeedback();
    }
}

/// <summary>What a building shows while it is in one state of activity.</summary>
public record ActivityData(BuildingActivity buildingActivity, BaseFeedback feedbackActivity);
