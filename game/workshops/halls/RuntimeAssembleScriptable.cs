using Vantor.Assemble;

namespace Vantor.RuntimeData;

/// <summary>A hall for vehicles; there is one container for each kind.</summary>
public class RuntimeAssembleScriptable : RuntimeScriptable<RuntimeAssembleData>, ILoad, IGetReference<SlotDataManager>
{
    public FrameType buildingFrameType = FrameType.NONE;

    /// <summary>Tells the halls apart among what is loaded ahead.</summary>
    public string GetFeatureName() => NameOf(buildingFrameType).ToUpperInvariant();

    public static RuntimeAssembleScriptable Of(FrameType kind) => (RuntimeAssembleScriptable)ScriptableObjectsLocatorManager.Instance.GetScriptable(NameOf(kind))!;

    /// <summary>What the kind's building, its container and its texts are called.</summary>
    public static string NameOf(FrameType kind) => kind is FrameType.VEHICLE or FrameType.NONE ? "assemble" : $"assemble_{kind}".ToLowerInvariant();

    /// <summary>The player's hall of this kind; none while he hasn't got it, or while it is a ruin.</summary>
    public BuildingSaveData? FindBuilding() =>
        Containers.Get<RuntimePlayerCityScriptable>().Data.buildingsData
            .Find(one => one.buildingType == BuildingType.ASSEMBLE && one.IsAtWork() && one.buildingConfigId == $"{NameOf(buildingFrameType)}_path");

    public Task Load() => FindBuilding() is { } building ? LoadBuilding(building.playerBuildingId) : Task.CompletedTask;

    /// <summary>A failure leaves the record as it was.</summary>
    public async Task<bool> LoadBuilding(string playerBuildingId)
    {
        if (await AssembleRequests.GetAssembleInfo(playerBuildingId) is not { isSuccess: true, Result.playerAssemble: { } record })
            return false;
        Adopt(record);
        Containers.Get<RuntimePreloadScriptable>().Data.SetSuccessfulLoad(GetFeatureName(), EndpointType.GetAssembleInfo);
        return true;
    }

    /// <summary>Takes over what the server tells. A part that its frame doesn't know can never be complete.</summary>
    public void Adopt(RuntimeAssembleData record)
    {
        Data.UpdateValues(record, Containers.Get<DatabaseItemsScriptable>());
        foreach (var slot in Data.slots ?? [])
            foreach (var part in slot.parts)
                if (slot.HasItem() && slot.GetNecessaryPartAmount(part.itemConfigId).total == 0)
                    VtrLogger.LogException($"Trying to find a part without config: {part.itemConfigId} of {slot.frame!.itemConfigId}");
    }

    public void GetReference(out SlotDataManager reference) => reference = Data;
}
