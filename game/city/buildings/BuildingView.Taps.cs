namespace Vantor;

public partial class BuildingView
{
    public virtual void OnTapBuilding() => DoTapFeedback();

    public void DoTapFeedback() => clickBuildingFeedback?.PlayFeedbacks();

    public void StartEditModelFeedback() => startEditModelFeedbacks?.PlayFeedbacks();
}
