namespace Vantor;

/// <summary>The painters and their van, who stand beside a building while the player chooses its skins.</summary>
public sealed class BuildingPainters : Component
{
    const float DriveSeconds = 1.1f, DriveDistance = 26, DistanceToKerb = 8.2f;

    readonly List<ModelView> painters = [];
    SceneObject van = null!;

    /// <summary>Lets the painters drive to a building.</summary>
    public static BuildingPainters SendToBuilding(BuildingView building) => new SceneObject("painters", building.Object).Add<BuildingPainters>();

    protected override void OnCreated()
    {
        van = new SceneObject("van", Object)
        {
            LocalPosition = new(-DriveDistance, 0, DistanceToKerb),
            LocalEulerAngles = new(0, 90, 0),
            LocalScale = new(1.15f),
        };
        van.Add<ModelView>(static view => (view.ModelName, view.MovesConstantly) = ("painters_van", true));
        HelperCore.TriggerAudio("painters_van");
        van.TweenLocalPosition(new(-5.6f, 0, DistanceToKerb), DriveSeconds).OnEnd = () =>
        {
            painters.Add(CheeringPeopleAnimations.AddPerson(Object, "painter", new(-2.4f, 0, DistanceToKerb - 1), 160));
            painters.Add(CheeringPeopleAnimations.AddPerson(Object, "painter", new(-1.2f, 0, DistanceToKerb - 0.7f), 200, 1));
        };
    }

    /// <summary>Lets the painters cheer. Called when the player has bought a skin.</summary>
    public void PlayCheerAnimation()
    {
        HelperCore.TriggerAudio("painters_cheer");
        CheeringPeopleAnimations.MakePeopleCheer(painters, 6);
        CheeringPeopleAnimations.ThrowCaps(Object, new(-1.8f, 2, DistanceToKerb - 0.9f), "painters_cap");
    }

    public void DriveAway()
    {
        painters.ForEach(static painter => painter.Object.Destroy());
        painters.Clear();
        van.TweenLocalPosition(new(DriveDistance, 0, DistanceToKerb), DriveSeconds * 1.4f, Ease.QuadIn).OnEnd = Object.Destroy;
    }
}
