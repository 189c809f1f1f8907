using Vantor.Assemble;

namespace Vantor.RuntimeData;

/// <summary>Contains the data of the player's hall for one kind of vehicle. Each kind of vehicle has a separate container.</summary>
public class RuntimeAssembleScriptable : RuntimeScriptable<RuntimeAssembleData>, ILoad, IGetReference<SlotDataManager>
{
    public FrameType buildingFrameType = FrameType.NONE;

    /// <summary>Returns the name under which the loading of this hall's data is recorded.</summary>
    public string GetFeatureName() => GetHallName(buildingFrameType).ToUpperInvariant();

    /// <summary>Returns the data container of one hall. The first call for a hall creates its container.</summary>
    public static RuntimeAssembleScriptable GetHall(FrameType frameType)
    {
        var containers = ScriptableObjectsLocatorManager.Instance;
        var hallName = GetHallName(frameType);
        if (containers.GetScriptable(hallName, ignoreError: true) is RuntimeAssembleScriptable existingHall)
            return existingHall;

        var hall = new RuntimeAssembleScriptable { UniqueID = hallName, buildingFrameType = frameType };
        containers.AddScriptableObjectInRuntime(hall);
        return hall;
    }

    /// <summary>Returns the type of the vehicle that the player is building, or VEHICLE if there is none.
    /// If the player is building several, chooses the one that will be finished first.</summary>
    public static FrameType FindTypeOfVehicleInProgress()
    {
        FrameType[] allTypes = [FrameType.VEHICLE, FrameType.AIRCRAFT, FrameType.WATERCRAFT];
        var typesInProgress = allTypes.Where(static type => FindUsedSlots(type).Count > 0).ToArray();
        return typesInProgress.Length == 0 ? FrameType.VEHICLE : typesInProgress.MinBy(FindFirstEndTime);
    }

    static List<AssembleSlot> FindUsedSlots(FrameType hallType) => GetHall(hallType).Data.slots?.FindAll(static slot => slot.HasItem()) ?? [];

    /// <summary>Returns when the first vehicle in a hall will be finished. If none is being assembled yet, returns the latest possible time.</summary>
    static DateTime FindFirstEndTime(FrameType hallType) =>
        FindUsedSlots(hallType).Min(static slot => slot.assembleEndTime) ?? DateTime.MaxValue;

    /// <summary>Returns the name of a hall. The names of its building, its data container and its texts begin with it.</summary>
    public static string GetHallName(FrameType frameType) =>
        frameType is FrameType.VEHICLE or FrameType.NONE ? "assemble" : $"assemble_{frameType}".ToLowerInvariant();

    /// <summary>Returns this hall's entry in the list of the player's buildings; null if the hall isn't built yet or is broken.</summary>
    public BuildingSaveData? FindBuilding()
    {
        var hallId = $"{GetHallName(buildingFrameType)}_path";
        return GameData.PlayerCity.buildingsData.Find(building =>
            building.buildingType == BuildingType.ASSEMBLE && building.buildingConfigId == hallId && building.IsUsable());
    }

    public Task Load() => FindBuilding() is { } building ? LoadBuilding(building.playerBuildingId) : Task.CompletedTask;

    /// <summary>Loads the hall's data. If the request fails, returns false and keeps the old data.</summary>
    public async Task<bool> LoadBuilding(string playerBuildingId)
    {
        var result = await AssembleRequests.GetAssembleInfo(playerBuildingId);
        if (!result.TryGetResponse(out var response) || response.playerAssemble is null)
            return false;

        ApplyServerRecord(response.playerAssemble);
        GameData.PreloadState.SetSuccessfulLoad(GetFeatureName(), EndpointType.GetAssembleInfo);
        return true;
    }

    /// <summary>
    /// Stores the hall's data from the server. Logs an error for each part that its vehicle doesn't need, because such a vehicle could never be finished.
    /// </summary>
    public void ApplyServerRecord(RuntimeAssembleData record)
    {
        Data.UpdateValues(record, GameData.Items);
        var usedSlots = Data.slots?.FindAll(static slot => slot.HasItem()) ?? [];
        foreach (var slot in usedSlots)
            foreach (var part in slot.parts)
            {
                var isPartNeeded = slot.GetNecessaryPartAmount(part.itemConfigId).total != 0;
                if (!isPartNeeded)
                    VtrLogger.LogException($"Trying to find a part without config: {part.itemConfigId} of {slot.frame!.itemConfigId}");
            }
    }

    public void GetReference(out SlotDataManager reference) => reference = Data;
}
