namespace Vantor;

/// <summary>Moves a pedestal to the front of the room and back, in a curve around the pedestals between the two places.</summary>
sealed class PedestalMoveTransition : MoveTransition
{
    protected override void Apply(bool doEnable, bool animated)
    {
        if (!animated)
        {
            base.Apply(doEnable, animated);
            return;
        }

        // to the front, the pedestal moves forwards at first, and later more to the middle. It returns the same way
        var (sidewaysEase, forwardsEase) = doEnable ? (Ease.QuadIn, Ease.QuadOut) : (Ease.QuadOut, Ease.QuadIn);
        var from = Element.Position;
        var destination = (doEnable ? moveRefs[1] : moveRefs[0])!;
        var to = destination.Position;
        StartTween(static () => 0f, 1, MoveAlongCurve, Maths.Lerp);

        void MoveAlongCurve(float progress) => Element.Position = new(
            Maths.Lerp(from.X, to.X, sidewaysEase.GetProgress(progress)),
            Maths.Lerp(from.Y, to.Y, progress),
            Maths.Lerp(from.Z, to.Z, forwardsEase.GetProgress(progress)));
    }
}
