namespace Tests.Game.Core.Common;

public sealed class HelperTests : UiTest
{
    [Fact]
    public async Task Image_shows_the_last_requested_icon_and_releases_the_others()
    {
        var slow = new TaskCompletionSource<object?>();
        var first = new Picture(1, 1);
        var second = new Picture(1, 1);
        World.Assets.Register("slow", () => slow.Task);
        World.Assets.Register("quick", () => second);
        var image = new SceneObject("icon", Screen).Add<Image>();
        var older = HelperCore.LoadAdressableIcon(image, null, "slow");
        var newer = HelperCore.LoadAdressableIcon(image, null, "quick");
        StepWorld(2);
        slow.SetResult(first);
        StepWorld(2);
        Assert.Same(second, image.Picture);
        Assert.Same(await newer, await older);
        Assert.Equal(1, World.Assets.UnreleasedHandleCount);

        (await newer)!.Release();
        var none = HelperCore.LoadAdressableIcon(image, null, "no such picture");
        StepWorld(2);
        Assert.True(none.IsCompleted);
        Assert.False(image.Object.IsActiveSelf);
        Assert.Equal(0, World.Assets.UnreleasedHandleCount);
    }

    [Fact]
    public void Template_can_be_loaded_after_a_failure_without_leaking_a_handle()
    {
        var isBroken = true;
        World.Assets.RegisterTemplate("card", parent => isBroken ? throw new InvalidOperationException("on purpose") : new SceneObject("card", parent));
        var cards = new AddressableInstanceAsset("card", Screen);
        var failed = cards.Load();
        StepWorld(2);
        isBroken = false;
        var card = cards.Load();
        StepWorld(2);
        Assert.Null(failed.Result);
        Assert.Equal(1, World.Assets.UnreleasedHandleCount);
        cards.Release();
        Assert.True(card.Result!.IsDestroyed);
        Assert.Equal(0, World.Assets.UnreleasedHandleCount);
    }

    [Fact]
    public void WaitForTasks_ends_with_failed_tasks_but_not_with_cancelled_ones()
    {
        var open = new TaskCompletionSource();
        var failed = Task.FromException(new InvalidOperationException("on purpose"));
        IWaitCondition wait = new WaitForTasks(Task.CompletedTask, failed, open.Task);
        Assert.True(wait.ShouldKeepWaiting);
        open.SetResult();
        Assert.False(wait.ShouldKeepWaiting);
        wait = new WaitForTasks(Task.FromCanceled(new CancellationToken(canceled: true)));
        Assert.True(wait.ShouldKeepWaiting);
    }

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
