namespace Vantor;

/// <summary>A target at which tutorials can point: a tab or a card of the build menu.</summary>
public class SelectMenuTarget : TargetObject
{
    public TypeTarget typeTarget;
    public string tabId = "";
    public BuildingTargetId buildingTarget = new();

    static CityBuildingSelectionView? BuildMenu => GameData.City.cityBuildingSelectionView as CityBuildingSelectionView;

    public override bool CanGetTarget() => GetTarget() is { IsActiveInHierarchy: true };

    public override SceneObject? GetTarget()
    {
        if (typeTarget == TypeTarget.Tab)
            return BuildMenu?.GetTabButton(tabId)?.Object;
        return BuildMenu?.GetBuildingButton(buildingTarget.GetBuildingTargetId())?.Object;
    }

    public override void Release() { }

    public enum TypeTarget
    {
        Tab = 0,
        Cell = 1,
    }
}
