namespace Vantor;

/// <summary>
/// The building in which the player completes a goal. A building without a type of its own is identified by its id, such as "lighthouse_path".
/// </summary>
public readonly record struct GoalBuilding(BuildingType Type, string BuildingPath = "")
{
    public static implicit operator GoalBuilding(BuildingType type) => new(type);
    public static implicit operator GoalBuilding(string buildingPath) => new(BuildingType.NONE, buildingPath);

    public bool IsPlayerInside => HelperCity.IsPlayerInside(Type, BuildingPath);

    public void EnterBuilding()
    {
        if (BuildingPath.Length > 0)
            HelperCity.GoToBuildingByPath(BuildingPath, enterBuildingDirectly: true);
        else
            HelperCity.GoToBuilding(Type, enterBuildingDirectly: true);
    }
}
