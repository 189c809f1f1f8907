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
        TargetObjectsSettings? removedSettings = null;
        Events.AddListener<TriggerRemoveObjectEffect>(remove => removedSettings = remove.targetObjectsSettings);
        var effect = new TriggerObjectEffect(new TargetObjectSettingsData());

        // the wait continues until the effect has ended
        var waitForEnd = effect.WaitEndEffect();
        Assert.True(waitForEnd.MoveNext());
        effect.OnEndEffect();
        Assert.False(waitForEnd.MoveNext());

        effect.ReleaseEffect();
        Assert.Same(effect.targetObjectsSettings, removedSettings);
    }

    [Fact]
    public void Rewards_use_the_start_and_end_positions_they_are_given()
    {
        RewardValueData[] rewards = [new(), new()];
        var position = new Vector3(1, 2, 3);

        // each reward has its own start
        var ownStarts = new TriggerRewardEvent(rewards, [position, Vector3.Zero]).triggerRewardsData;
        Assert.Equal([position, Vector3.Zero], ownStarts.Select(static reward => reward.startPosition!.Value));

        // all rewards have the same start, and each has its own end
        var ownEnds = new TriggerRewardEvent(rewards, [Vector2.One, Vector2.Zero], callbacksUpdatable: null, position).triggerRewardsData;
        Assert.Equal([position, position], ownEnds.Select(static reward => reward.startPosition!.Value));
        Assert.Equal([Vector2.One, Vector2.Zero], ownEnds.Select(static reward => reward.endPosition!.Value));

        // without positions, the rewards have none
        Assert.All(new TriggerRewardEvent(rewards).triggerRewardsData, static reward => Assert.Null(reward.startPosition));
    }

    [Fact]
    public void Waiting_for_an_event_by_name_ends_only_with_that_event()
    {
        var wait = GameEventTypes.CreateEventWait("Vantor/Events/OnUpdateCollege");
        Events.DispatchEvent(new OnWalletUpdated());
        Assert.True(wait.ShouldKeepWaiting);
        Events.DispatchEvent(new OnUpdateCollege());
        Assert.False(wait.ShouldKeepWaiting);

        // an abstract class can't be awaited, because no event has exactly this class
        Assert.Throws<ArgumentException>(() => GameEventTypes.CreateEventWait("Vantor.Events.TriggerSceneBase"));
    }
}
