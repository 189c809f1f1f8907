namespace Tests.Game.Core.Events;

public sealed class EventCatalogTests : WorldTest
{
    static EventManager Events => EventManager.Instance;

    [Fact]
    public void A_scene_command_ends_once_and_as_it_went()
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
    public void A_message_that_closes_at_once_does_not_keep_its_sender_waiting()
    {
        Events.AddListener<TriggerShowDialog>(_ => Events.DispatchEvent(new OnDialogClosed()));
        var shown = new TriggerShowDialog(CharacterType.MAYA, "Sold!").Show();
        StepWorld(2);
        Assert.True(shown.IsCompletedSuccessfully);
    }

    [Fact]
    public void Guidance_is_released_by_the_very_request_that_asked_for_it()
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
    public void Rewards_fly_from_and_to_their_own_places()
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
    public void An_event_is_awaited_by_its_name()
    {
        var wait = GameEventTypes.CreateEventWait("Vantor/Events/OnUpdateCollege");
        Events.DispatchEvent(new OnWalletUpdated());
        Assert.True(wait.ShouldKeepWaiting);
        Events.DispatchEvent(new OnUpdateCollege());
        Assert.False(wait.ShouldKeepWaiting);
        Assert.Throws<ArgumentException>(() => GameEventTypes.CreateEventWait("Vantor.Events.TriggerSceneBase"));
    }
}
