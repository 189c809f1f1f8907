namespace Tests.Game.Core.Events;

public sealed class EventCatalogTests : WorldTest
{
    static EventManager Events => EventManager.Instance;

    [Fact]
    public void Scene_load_command_completes_once_with_its_first_result()
    {
        var calls = 0;
        var load = new TriggerLoadScene("City", LoadSceneMode.Additive, isFirstLoad: false);
        load.OnCompleteOperation += () => calls++;

        load.TriggerOnCompleteOperation(succeeded: false);
        load.TriggerOnCompleteOperation(succeeded: true);
        Assert.True(load.Task.IsCompletedSuccessfully);
        Assert.False(load.Task.Result);
        Assert.Equal(1, calls);
    }

    [Fact]
    public void Waiting_for_a_dialog_ends_even_if_the_dialog_closes_immediately()
    {
        Events.AddListener<TriggerShowDialog>(_ => Events.DispatchEvent(new OnDialogClosed()));
        var waitForDialog = new TriggerShowDialog(CharacterType.MAYA, "Sold!").Show();
        StepWorld(2);
        Assert.True(waitForDialog.IsCompletedSuccessfully);
    }

    [Fact]
    public void Tutorial_pointer_is_removed_by_the_event_that_showed_it()
    {
        // this event shows a pointer, and is kept to remove the pointer later
        var showPointer = new TriggerObjectEffect(new TargetObjectSettingsData());

        // a wait for the end of the pointer must continue until OnEndEffect is called
        var wait = showPointer.WaitEndEffect();
        Assert.True(wait.MoveNext());
        showPointer.OnEndEffect();
        Assert.False(wait.MoveNext());

        // ReleaseEffect must send another event, which removes the same pointer
        TargetObjectsSettings? removedPointer = null;
        Events.AddListener<TriggerRemoveObjectEffect>(remove => removedPointer = remove.targetObjectsSettings);
        showPointer.ReleaseEffect();
        Assert.Same(showPointer.targetObjectsSettings, removedPointer);
    }

    [Fact]
    public void Rewards_use_the_start_and_end_positions_they_are_given()
    {
        RewardValueData[] rewards = [new(), new()];
        Vector3 firstStart = new(1, 2, 3), secondStart = Vector3.Zero;
        Vector2 firstEnd = Vector2.One, secondEnd = Vector2.Zero;

        // each of the two rewards has its own start
        var flyingRewards = new TriggerRewardEvent(rewards, [firstStart, secondStart]).triggerRewardsData;
        Assert.Equal([firstStart, secondStart], flyingRewards.Select(static reward => reward.startPosition!.Value));

        // both rewards have the same start, but each has its own end
        flyingRewards = new TriggerRewardEvent(rewards, [firstEnd, secondEnd], callbacksUpdatable: null, firstStart).triggerRewardsData;
        Assert.Equal([firstStart, firstStart], flyingRewards.Select(static reward => reward.startPosition!.Value));
        Assert.Equal([firstEnd, secondEnd], flyingRewards.Select(static reward => reward.endPosition!.Value));

        // no reward has a position of its own
        flyingRewards = new TriggerRewardEvent(rewards).triggerRewardsData;
        Assert.All(flyingRewards, static reward => Assert.Null(reward.startPosition));
    }

    [Fact]
    public void Waiting_for_an_event_by_name_ends_only_with_that_event()
    {
        var wait = GameEventTypes.CreateEventWait("Vantor/Events/OnUpdateCollege");

        // another event must not end the wait
        Events.DispatchEvent(new OnWalletUpdated());
        Assert.True(wait.ShouldKeepWaiting);
        Events.DispatchEvent(new OnUpdateCollege());
        Assert.False(wait.ShouldKeepWaiting);

        // an abstract class can't be awaited, because no event has exactly this class
        Assert.Throws<ArgumentException>(() => GameEventTypes.CreateEventWait("Vantor.Events.TriggerSceneBase"));
    }
}
