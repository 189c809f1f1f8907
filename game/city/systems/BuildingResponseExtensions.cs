using System.Diagnostics.CodeAnalysis;

namespace Vantor;

/// <summary>Reads the building from the server's response to a request that changes it.</summary>
static class BuildingResponseExtensions
{
    /// <summary>Returns whether the request was successful, and gives the new state of its building.</summary>
    public static bool TryGetBuilding<T>(this WebResult<T> result, [NotNullWhen(true)] out BuildingSaveData? building) where T : BuildingResponseBase
    {
        building = result.TryGetResponse(out var response) ? response.buildingData : null;
        return building is not null;
    }
}

/// <summary>Starts effects at buildings.</summary>
static class BuildingEffectExtensions
{
    /// <summary>Starts the effects that play at a building until the server has answered a request to change it.</summary>
    public static void StartWaitingEffects(this BuildingView building) => building.StartEditModelFeedback();
}
