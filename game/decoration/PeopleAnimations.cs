namespace Vantor;

/// <summary>Adds people to the city who react to what happens there.</summary>
public static class PeopleAnimations
{
    const float Height = 0.55f, HopSeconds = 0.34f, RunSpeed = 4.2f;

    public static ModelView AddPerson(SceneObject place, string model, Vector3 at, float turn, int look = 0) =>
        new SceneObject(model, place) { LocalPosition = at, LocalAngles = new(0, turn, 0), LocalScale = new(1.15f) }.Add<ModelView>(view =>
        {
            view.ModelName = model;
            string[] skins = ["", .. view.Model.Skins];
            view.Skin = skins[look % skins.Length];
            view.MovesConstantly = true;
        });

    /// <summary>Lets some caps fly up from a position.</summary>
    public static void ThrowCaps(SceneObject parent, Vector3 at, string cap) =>
        new SceneObject("caps", parent) { LocalPosition = at }.Add<ParticleEffect>(one => one.Style = new()
        {
            Model = cap, Burst = 10, MaxCount = 10, Lifetime = 2.2f, Area = new(3, 0, 1), Speed = new(0, 8, 0),
            Spread = new(1.6f, 1.4f, 1.6f), Gravity = 8, Size = new(1, 1, 0.8f), TumbleSpeed = 400,
        }).Stop();

    /// <summary>Lets people jump for joy, each a little later than the previous one.</summary>
    public static void Cheer(IReadOnlyList<ModelView> people, int times = 5)
    {
        for (var index = 0; index < people.Count; index++)
            people[index].StartRoutine(Hop(people[index], index * 0.11f, times));
    }

    static IEnumerator Hop(ModelView person, float delay, int times)
    {
        var ground = person.Object.LocalPosition;
        yield return new WaitSeconds(delay);
        for (var time = 0f; time < times * HopSeconds; time += person.World.Time.Delta)
        {
            person.Object.LocalPosition = ground + new Vector3(0, MathF.Abs(MathF.Sin(time / HopSeconds * MathF.PI)) * Height, 0);
            yield return null;
        }
        person.Object.LocalPosition = ground;
    }

    /// <summary>Lets a person come running from another position, and then cheer.</summary>
    public static void RunAndCheer(ModelView person, Vector3 from)
    {
        var home = person.Object.LocalPosition;
        person.StartRoutine(Come());

        IEnumerator Come()
        {
            var (path, turn, walkedDistance) = (home - from, person.Object.LocalAngles, 0f);
            person.Object.LocalAngles = new(0, MathF.Atan2(path.X, path.Z) * 180 / MathF.PI, 0);
            while (walkedDistance < path.Length())
            {
                walkedDistance += RunSpeed * person.World.Time.Delta;
                person.WalkedDistance = walkedDistance;
                person.Object.LocalPosition = from + path * MathF.Min(1, walkedDistance / path.Length());
                yield return null;
            }
            (person.Object.LocalAngles, person.Object.LocalPosition) = (turn, home);
            Cheer([person], 12);
        }
    }
}
