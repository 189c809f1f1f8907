namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: a check that takes time, such as a request to the server, has succeeded. It is repeated until then.</summary>
public class WaitAsyncRequirement : WaitRequirementsBase
{
    /// <summary>The check that is running or was the last to finish.</summary>
    Task<bool>? check;

    /// <summary>The seconds to wait before each check of <see cref="waitAsyncRequirement"/>.</summary>
    public float tryRequestTime = 15;
    public WaitAsyncRequerimentBase waitAsyncRequirement = new WaitAsyncRequirementCollection();

    /// <summary>Returns whether the last check has succeeded. Otherwise starts the next check, unless one is running.</summary>
    protected override bool CheckRequirementIsComplete()
    {
        if (check is { IsCompleted: false })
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

        var building = GameData.Player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.COLLECTION);
        if (building is null)
            return false;

        var result = await CollectionRequests.GetCollections(building.playerBuildingId);
        return result.TryGetResponse(out var response) && response.collectionData is { collections.Length: > 0 };
    }
}
