namespace Tests.Game.Core.Common;

public sealed class HelperTests : UiTest
{
    [Fact]
    public async Task Image_shows_the_last_requested_icon_and_releases_the_others()
    {
        var slowPicture = new TaskCompletionSource<object?>();
        var quickPicture = new Picture(1, 1);
        World.Assets.Register("slow", () => slowPicture.Task);
        World.Assets.Register("quick", () => quickPicture);
        var image = new SceneObject("icon", Screen).Add<Image>();

        // the slow picture is requested first, but is loaded last
        var olderRequest = RequestIcon("slow");
        var newerRequest = RequestIcon("quick");
        StepWorld(2);
        slowPicture.SetResult(new Picture(1, 1));
        StepWorld(2);

        // the image must show the quick picture, because it was requested last
        Assert.Same(quickPicture, image.Picture);

        // both requests must return its asset, and the other asset must be released
        var quickAsset = await newerRequest;
        Assert.Same(quickAsset, await olderRequest);
        Assert.Equal(1, World.Assets.UnreleasedHandleCount);
        quickAsset!.Release();

        // a picture that doesn't exist must hide the image
        var failedRequest = RequestIcon("no such picture");
        StepWorld(2);
        Assert.True(failedRequest.IsCompleted);
        Assert.False(image.Object.IsActiveSelf);
        Assert.Equal(0, World.Assets.UnreleasedHandleCount);

        // operationHandle is an earlier picture that the request would release
        Task<AddressableAsset<Picture>?> RequestIcon(string address) => HelperCore.LoadAdressableIcon(image, operationHandle: null, address);
    }

    [Fact]
    public void Template_can_be_loaded_after_a_failure_without_leaking_a_handle()
    {
        // the first attempt to create a card fails
        var mustFail = true;
        World.Assets.RegisterTemplate("card", CreateCard);
        var cards = new AddressableInstanceAsset("card", Screen);
        var failedLoad = cards.Load();
        StepWorld(2);
        Assert.Null(failedLoad.Result);

        // the second attempt must succeed
        mustFail = false;
        var successfulLoad = cards.Load();
        StepWorld(2);
        Assert.Equal(1, World.Assets.UnreleasedHandleCount);

        cards.Release();
        Assert.True(successfulLoad.Result!.IsDestroyed);
        Assert.Equal(0, World.Assets.UnreleasedHandleCount);

        SceneObject CreateCard(SceneObject? parent)
        {
            if (mustFail)
                throw new InvalidOperationException("on purpose");
            return new SceneObject("card", parent);
        }
    }

    [Fact]
    public void WaitForTasks_ends_with_failed_tasks_but_not_with_cancelled_ones()
    {
        // while one task is running, the wait must continue
        var successfulTask = Task.CompletedTask;
        var failedTask = Task.FromException(new InvalidOperationException("on purpose"));
        var runningTask = new TaskCompletionSource();
        IWaitCondition wait = new WaitForTasks(successfulTask, failedTask, runningTask.Task);
        Assert.True(wait.ShouldKeepWaiting);

        // when this task has ended, too, the wait must end, although another task has failed
        runningTask.SetResult();
        Assert.False(wait.ShouldKeepWaiting);

        // a wait for a cancelled task must never end
        var cancelledTask = Task.FromCanceled(new CancellationToken(canceled: true));
        IWaitCondition endlessWait = new WaitForTasks(cancelledTask);
        Assert.True(endlessWait.ShouldKeepWaiting);
    }

    /// <param name="receipt">JSON that contains other JSON as text, which contains the token.</param>
    /// <param name="expectedToken">Null if the receipt is invalid.</param>
    [Theory]
    [InlineData("", "")]
    [InlineData("""{"Payload":"{\"json\":\"{\\\"purchaseToken\\\":\\\"abc\\\"}\"}"}""", "abc")]
    [InlineData("""{"Payload":"{}"}""", null)]
    [InlineData("""{"Payload":"{\"json\":\"{\\\"purchaseToken\\\":\\\"\\\"}\"}"}""", null)]
    [InlineData("""{"Payload":"{}","Payload":"{}"}""", null)]
    [InlineData("nonsense", null)]
    public void Purchase_token_is_found_only_in_a_valid_receipt(string receipt, string? expectedToken) =>
        Assert.Equal(expectedToken, HelperCore.GetCleanIAPTokenReceipt(receipt));
}
