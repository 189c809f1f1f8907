namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: a check that takes time, such as a request to the server, has succeeded. It is repeated until then.</summary>
public class WaitAsyncRequirement : WaitRequirementsBase
{
    /// <summary>The check that is running or was the last to finish.</summary>
    Task<bool>? check;

    /// <summary>The seconds to wait before each check of <see cref="waitAsyncRequirement"/>.</summary>
    public float tryRequestTime = 15;
    public WaitAsyncRequerimentBase waitAsyncRequirement = new WaitAsyncRequirementCollection();

    /// <summary>Returns false while a check is running. Afterwards returns whether it has succeeded, and starts the next one.</summary>
    protected override bool CheckRequirementIsComplete()
    {
        var isRunning = check is { IsCompleted: false };
        if (isRunning)
            return false;

        var hasSucceeded = check is { IsCompletedSuccessfully: true, Result: true };
        check = RunCheck();
        return hasSucceeded;
    }

    async Task<bool> RunCheck()
    {
        await Wait.Seconds(tryRequestTime);
        return await waitAsyncRequirement.CheckRequerimentIsCompleteAsync();
    }
}

public abstract class WaitAsyncRequerimentBase
{
    public abstract Task<bool> CheckRequerimentIsCompleteAsync();
}

/// <summary>Checks whether the server has any collections of the player.</summary>
public class WaitAsyncRequirementCollection : WaitAsyncRequerimentBase
{
    public override async Task<bool> CheckRequerimentIsCompleteAsync()
    {
        if (GameData.Player.isVisitingCity)
            return false;

        var collectionsBuilding = GameData.Player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.COLLECTION);
        if (collectionsBuilding is null)
            return false;

        var result = await CollectionRequests.GetCollections(collectionsBuilding.playerBuildingId);
        if (!result.TryGetResponse(out var response))
            return false;

        var hasCollections = response.collectionData is { collections.Length: > 0 };
        return hasCollections;
    }
}
