namespace Oskel.Transition;

/// <summary>Lets a closing element look as before until it is gone, because its page may already clear the content.</summary>
public class KeepPictureTransition : BaseTransition
{
    public CachedUiLayer layer = null!;

    public override void SetState(bool doEnable)
    {
        base.SetState(doEnable);
        layer.KeepsLastPicture = false;
    }

    public override void DoTween(bool doEnable)
    {
        base.DoTween(doEnable);
        layer.KeepsLastPicture = !doEnable;
    }
}
