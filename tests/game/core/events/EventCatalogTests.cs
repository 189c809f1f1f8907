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
        load.TriggerOnCompleteOperation();
        Assert.True(load.Task.IsCompletedSuccessfully);
        Assert.False(load.Task.Result);
        Assert.Equal(1, calls);
    }

    [Fact]
    public void Waiting_for_a_dialog_ends_even_if_the_dialog_closes_immediately()
    {
        Events.AddListener<TriggerShowDialog>(_ => Events.DispatchEvent(new OnDialogClosed()));
        var shown = new TriggerShowDialog(CharacterType.MAYA, "Sold!").Show();
        StepWorld(2);
        Assert.True(shown.IsCompletedSuccessfully);
    }

    [Fact]
    public void Tutorial_pointer_is_removed_by_the_event_that_showed_it()
    {
        TargetObjectsSettings? removed = null;
        Events.AddListener<TriggerRemoveObjectEffect>(remove => removed = remove.targetObjectsSettings);
        var effect = new TriggerObjectEffect(new TargetObjectSettingsData());
        var waiting = effect.WaitEndEffect();
        Assert.True(waiting.MoveNext());
        effect.OnEndEffect();
        Assert.False(waiting.MoveNext());
        effect.ReleaseEffect();
        Assert.Same(effect.targetObjectsSettings, removed);
    }

    [Fact]
    public void Rewards_use_the_start_and_end_positions_they_are_given()
    {
        RewardValueData[] rewards = [new(), new()];
        var position = new Vector3(1, 2, 3);
        var starts = new TriggerRewardEvent(rewards, [position, Vector3.Zero]).triggerRewardsData;
        Assert.Equal([position, Vector3.Zero], starts.Select(reward => reward.startPosition!.Value));
        var ends = new TriggerRewardEvent(rewards, [Vector2.One, Vector2.Zero], null, position).triggerRewardsData;
        Assert.Equal([(position, Vector2.One), (position, Vector2.Zero)], ends.Select(reward => (reward.startPosition!.Value, reward.endPosition!.Value)));
        Assert.All(new TriggerRewardEvent(rewards).triggerRewardsData, reward => Assert.Null(reward.startPosition));
    }

    [Fact]
    public void Waiting_for_an_event_by_name_ends_only_with_that_event()
    {
        var wait = GameEventTypes.CreateEventWait("Vantor/Events/OnUpdateCollege");
        Events.DispatchEvent(new OnWalletUpdated());
        Assert.True(wait.ShouldKeepWaiting);
        Events.DispatchEvent(new OnUpdateCollege());
        Assert.False(wait.ShouldKeepWaiting);
        Assert.Throws<ArgumentException>(() => GameEventTypes.CreateEventWait("Vantor.Events.TriggerSceneBase"));
    }
}
