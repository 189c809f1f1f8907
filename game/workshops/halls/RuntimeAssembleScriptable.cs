using Vantor.Assemble;

namespace Vantor.RuntimeData;

/// <summary>The record of the hall for one kind of vehicle. Each kind has its own container.</summary>
public class RuntimeAssembleScriptable : RuntimeScriptable<RuntimeAssembleData>, ILoad, IGetReference<SlotDataManager>
{
    public FrameType buildingFrameType = FrameType.NONE;

    /// <summary>Returns the name that identifies this hall among the preloaded data.</summary>
    public string GetFeatureName() => GetHallName(buildingFrameType).ToUpperInvariant();

    public static RuntimeAssembleScriptable GetHall(FrameType kind) =>
        (RuntimeAssembleScriptable)ScriptableObjectsLocatorManager.Instance.GetScriptable(GetHallName(kind))!;

    /// <summary>Returns the name that the building, the container and the texts of a hall begin with.</summary>
    public static string GetHallName(FrameType kind) => kind is FrameType.VEHICLE or FrameType.NONE ? "assemble" : $"assemble_{kind}".ToLowerInvariant();

    /// <summary>Returns the player's hall of this kind; null if it isn't built yet or is broken.</summary>
    public BuildingSaveData? FindBuilding() =>
        DataContainers.Get<RuntimePlayerCityScriptable>().Data.buildingsData
            .Find(one => one.buildingType == BuildingType.ASSEMBLE && one.IsUsable() && one.buildingConfigId == $"{GetHallName(buildingFrameType)}_path");

    public Task Load() => FindBuilding() is { } building ? LoadBuilding(building.playerBuildingId) : Task.CompletedTask;

    /// <summary>Loads the record. If that fails, returns false and keeps the old record.</summary>
    public async Task<bool> LoadBuilding(string playerBuildingId)
    {
        if (await AssembleRequests.GetAssembleInfo(playerBuildingId) is not { isSuccess: true, Result.playerAssemble: { } record })
            return false;
        ApplyServerRecord(record);
        DataContainers.Get<RuntimePreloadScriptable>().Data.SetSuccessfulLoad(GetFeatureName(), EndpointType.GetAssembleInfo);
        return true;
    }

    /// <summary>Takes over the server's record. Reports parts that the frame doesn't need, because they could never be complete.</summary>
    public void ApplyServerRecord(RuntimeAssembleData record)
    {
        Data.UpdateValues(record, DataContainers.Get<DatabaseItemsScriptable>());
        foreach (var slot in Data.slots ?? [])
            foreach (var part in slot.parts)
                if (slot.HasItem() && slot.GetNecessaryPartAmount(part.itemConfigId).total == 0)
                    VtrLogger.LogException($"Trying to find a part without config: {part.itemConfigId} of {slot.frame!.itemConfigId}");
    }

    public void GetReference(out SlotDataManager reference) => reference = Data;
}
