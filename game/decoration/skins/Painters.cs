namespace Vantor;

/// <summary>The painters and their van, who stand beside a building while the player chooses its skins.</summary>
public sealed class Painters : Component
{
    const float DriveSeconds = 1.1f, Way = 26, Kerb = 8.2f;

    readonly List<ModelView> painters = [];
    SceneObject van = null!;

    /// <summary>Lets the painters come to a building.</summary>
    public static Painters Call(BuildingView building) => new SceneObject("painters", building.Object).Add<Painters>();

    protected override void OnCreated()
    {
        van = new SceneObject("van", Object) { LocalPosition = new(-Way, 0, Kerb), LocalAngles = new(0, 90, 0), LocalScale = new(1.15f) };
        van.Add<ModelView>(static view => (view.ModelName, view.IsRestless) = ("painters_van", true));
        HelperCore.TriggerAudio("painters_van");
        van.TweenLocalPosition(new(-5.6f, 0, Kerb), DriveSeconds).OnEnd = () =>
        {
            painters.Add(Bystanders.Put(Object, "painter", new(-2.4f, 0, Kerb - 1), 160));
            painters.Add(Bystanders.Put(Object, "painter", new(-1.2f, 0, Kerb - 0.7f), 200, 1));
        };
    }

    /// <summary>Lets the painters cheer. Called when the player has bought a skin.</summary>
    public void ThrowCaps()
    {
        HelperCore.TriggerAudio("painters_cheer");
        Bystanders.Cheer(painters, 6);
        Bystanders.ThrowCaps(Object, new(-1.8f, 2, Kerb - 0.9f), "painters_cap");
    }

    public void Leave()
    {
        painters.ForEach(static painter => painter.Object.Destroy());
        painters.Clear();
        van.TweenLocalPosition(new(Way, 0, Kerb), DriveSeconds * 1.4f, Ease.QuadIn).OnEnd = Object.Destroy;
    }
}
