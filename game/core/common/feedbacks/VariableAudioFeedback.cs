namespace Vantor.Feedbacks;

/// <summary>Lets a character say one of several things.</summary>
public class VariableAudioFeedback : BaseFeedback
{
    public NpcAudioData[] data = [];

    public override void PlayFeedback() => Send(new TriggerNpcAudio(RandomUtils.GetRandomFromArray(data)));

    public override void StopFeedback() { }
}
