namespace Vantor;

/// <summary>Makes a building in the city look busy whenever its <see cref="activityToInvert"/> doesn't apply.</summary>
public class InvertedBuildingActivityComponent : BaseBuildingActivityComponent
{
    public BaseBuildingActivityComponent activityToInvert = null!;

    public override bool CheckActivity() => !activityToInvert.CheckActivity();
}
