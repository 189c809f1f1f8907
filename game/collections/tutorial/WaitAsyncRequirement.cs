namespace Vantor.Tutorial.Requirements;

/// <summary>Asks somebody who takes his time, again and again, and holds when he has said yes.</summary>
public class WaitAsyncRequirement : WaitRequirementsBase
{
    Task<bool>? check;

    /// <summary>Seconds between two questions.</summary>
    public float tryRequestTime = 15;
    public WaitAsyncRequerimentBase waitAsyncRequirement = new WaitAsyncRequirementCollection();

    protected override bool CheckRequirementIsComplete()
    {
        if (check is { IsCompleted: false })
            return false;
        var answer = check is { IsCompletedSuccessfully: true, Result: true };
        check = Ask();
        return answer;
    }

    async Task<bool> Ask()
    {
        await Wait.Seconds(tryRequestTime);
        return await waitAsyncRequirement.CheckRequerimentIsCompleteAsync();
    }
}

public abstract class WaitAsyncRequerimentBase
{
    public abstract Task<bool> CheckRequerimentIsCompleteAsync();
}

/// <summary>The server knows sets of the player.</summary>
public class WaitAsyncRequirementCollection : WaitAsyncRequerimentBase
{
    public override async Task<bool> CheckRequerimentIsCompleteAsync() =>
        !Containers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity
        && Containers.Get<RuntimePlayerDataScriptable>().Data.playerCity.buildingsData.Find(static one => one.buildingType == BuildingType.COLLECTION) is { } album
        && await CollectionRequests.GetCollections(album.playerBuildingId) is { isSuccess: true, Result.collectionData.collections.Length: > 0 };
}
