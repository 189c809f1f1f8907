using Microsoft.AspNetCore.Http;

namespace Tests.Server;

public sealed class FailedRequestTests : OperationsTest
{
    /// <summary>A request fails after it has changed the player, for example because the disk is full. The client then repeats it.</summary>
    [Fact]
    public void Request_repeated_after_a_failure_is_applied_once()
    {
        var operationRunner = new ApiOperationRunner(database, new(settings), new(settings), new(settings));
        var isDiskFull = false;
        var addGem = new ApiOperation(HTTPVerb.POST, "", (player, _) =>
        {
            player.Wallet.Gems++;
            return isDiskFull ? throw new IOException() : new GameResponseBase();
        });

        // creates the player
        SendRequest("first");
        var gemsBefore = GetSavedGems();

        // the second request fails first, and succeeds when it is repeated
        isDiskFull = true;
        Assert.Throws<IOException>(() => SendRequest("second"));
        isDiskFull = false;
        SendRequest("second");
        Assert.Equal(gemsBefore + 1, GetSavedGems());

        void SendRequest(string requestId) =>
            operationRunner.RunOperation("bea", requestId, addGem, new ApiRequest(new HeaderDictionary(), [], Now));

        int GetSavedGems() => new Player("bea", database).Wallet.Gems;
    }
}
