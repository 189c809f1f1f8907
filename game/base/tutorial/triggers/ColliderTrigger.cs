namespace Vantor.Trigger;

public class ColliderTrigger : TriggerEffect<ColliderTriggerSettings>
{
    OnTapBehaviour? tapBehaviour;

    public override ITrigger Initialize(ColliderTriggerSettings settings)
    {
        base.Initialize(settings);
        tapBehaviour = Target.Add<OnTapBehaviour>();
        return this;
    }

    public override void SetTrigger(Action callback)
    {
        base.SetTrigger(callback);
        tapBehaviour?.OnTapEvent.Add(_ => FireTrigger());
    }

    public override void ReleaseTrigger() => tapBehaviour?.Destroy();
}
