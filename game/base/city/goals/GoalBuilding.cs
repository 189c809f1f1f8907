namespace Vantor;

/// <summary>
/// The building in which the player completes a goal. A building without a type of its own is identified by its id, such as "lighthouse_path".
/// </summary>
public readonly record struct GoalBuilding(BuildingType Type, string BuildingId = "")
{
    public static implicit operator GoalBuilding(BuildingType type) => new(type);
    public static implicit operator GoalBuilding(string buildingId) => new(BuildingType.NONE, buildingId);

    public bool IsPlayerInside => HelperCity.IsPlayerInside(Type, BuildingId);

    public void EnterBuilding()
    {
        if (BuildingId.Length > 0)
            HelperCity.GoToBuildingByPath(BuildingId, enterBuildingDirectly: true);
        else
            HelperCity.GoToBuilding(Type, enterBuildingDirectly: true);
    }
}
