namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: a check that takes time, such as a request to the server, has succeeded. It is repeated until then.</summary>
public class WaitAsyncRequirement : WaitRequirementsBase
{
    Task<bool>? check;

    /// <summary>The seconds to wait before each check of <see cref="waitAsyncRequirement"/>.</summary>
    public float tryRequestTime = 15;
    public WaitAsyncRequerimentBase waitAsyncRequirement = new WaitAsyncRequirementCollection();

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
    public override async Task<bool> CheckRequerimentIsCompleteAsync() =>
        !GameData.Player.isVisitingCity
        && GameData.Player.playerCity.buildingsData
            .Find(static one => one.buildingType == BuildingType.COLLECTION) is { } album
        && await CollectionRequests.GetCollections(album.playerBuildingId) is { isSuccess: true, Result.collectionData.collections.Length: > 0 };
}
