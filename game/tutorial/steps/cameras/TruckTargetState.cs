namespace Vantor.Tutorial;

/// <summary>A tutorial step in which the camera follows the car that brings items home.</summary>
public class TruckTargetState : TutorialStateBase, ISetTargets
{
    AnimatedTruckView? truckView;

    public void SetTargets(List<TargetReferencesSettings> references)
    {
        var newTruckView = references.FirstOrDefault()?.target.Get<AnimatedTruckView>();
        truckView = newTruckView ?? truckView;
    }

    public override void Enter()
    {
        base.Enter();
        StartRoutine(FollowTruck());
    }

    IEnumerator FollowTruck()
    {
        yield return WaitForCondition(() => truckView.NullIfDestroyed() is not null);
        truckView!.EnableCam();
        truckView.OnDoGoToStorageCompleteEvent += OnTruckArrived;
    }

    void OnTruckArrived()
    {
        truckView?.DisableCam();
        End(TriggerNextStateType.Automatic);
    }

    public override void Exit()
    {
        base.Exit();
        truckView.NullIfDestroyed()?.OnDoGoToStorageCompleteEvent -= OnTruckArrived;
    }
}
