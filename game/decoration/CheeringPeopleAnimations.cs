namespace Vantor;

/// <summary>Adds people to the city, and animates how they cheer.</summary>
public static class CheeringPeopleAnimations
{
    const float JumpHeight = 0.55f, JumpSeconds = 0.34f, RunSpeed = 4.2f;

    public static ModelView AddPerson(SceneObject parent, string modelName, Vector3 position, float facingDegrees, int skinIndex = 0) =>
        new SceneObject(modelName, parent) { LocalPosition = position, LocalEulerAngles = new(0, facingDegrees, 0), LocalScale = new(1.15f) }
            .Add<ModelView>(view =>
            {
                view.ModelName = modelName;
                string[] skins = ["", .. view.Model.SkinNames];
                view.SkinName = skins[skinIndex % skins.Length];
                view.MovesConstantly = true;
            });

    /// <summary>Throws some caps into the air.</summary>
    public static void ThrowCaps(SceneObject parent, Vector3 position, string capModelName) =>
        new SceneObject("caps", parent) { LocalPosition = position }.Add<ParticleEffect>(effect => effect.Style = new()
        {
            ModelName = capModelName, ParticlesAtStart = 10, MaxParticleCount = 10, LifetimeSeconds = 2.2f, StartArea = new(3, 0, 1), Speed = new(0, 8, 0),
            SpeedSpread = new(1.6f, 1.4f, 1.6f), Gravity = 8, SizeOverTime = new(1, 1, 0.8f), MaxTumbleDegreesPerSecond = 400,
        }).Stop();

    /// <summary>Lets people jump for joy, each a little later than the previous one.</summary>
    public static void MakePeopleCheer(IReadOnlyList<ModelView> people, int jumpCount = 5)
    {
        for (var index = 0; index < people.Count; index++)
            people[index].StartRoutine(AnimateJumps(people[index], index * 0.11f, jumpCount));
    }

    static IEnumerator AnimateJumps(ModelView person, float delaySeconds, int jumpCount)
    {
        var groundPosition = person.Object.LocalPosition;
        yield return new WaitSeconds(delaySeconds);
        for (var elapsedSeconds = 0f; elapsedSeconds < jumpCount * JumpSeconds; elapsedSeconds += person.World.Time.DeltaSeconds)
        {
            person.Object.LocalPosition = groundPosition + new Vector3(0, MathF.Abs(MathF.Sin(elapsedSeconds / JumpSeconds * MathF.PI)) * JumpHeight, 0);
            yield return null;
        }

        person.Object.LocalPosition = groundPosition;
    }

    /// <summary>Lets a person run from a start position to the current one, and then cheer.</summary>
    public static void MakePersonRunAndCheer(ModelView person, Vector3 startPosition)
    {
        var endPosition = person.Object.LocalPosition;
        person.StartRoutine(Run());

        IEnumerator Run()
        {
            var path = endPosition - startPosition;
            var finalAngles = person.Object.LocalEulerAngles;
            var walkedDistance = 0f;
            person.Object.LocalEulerAngles = new(0, MathF.Atan2(path.X, path.Z) * 180 / MathF.PI, 0);
            while (walkedDistance < path.Length())
            {
                walkedDistance += RunSpeed * person.World.Time.DeltaSeconds;
                person.WalkedDistance = walkedDistance;
                person.Object.LocalPosition = startPosition + path * MathF.Min(1, walkedDistance / path.Length());
                yield return null;
            }

            person.Object.LocalEulerAngles = finalAngles;
            person.Object.LocalPosition = endPosition;
            MakePeopleCheer([person], 12);
        }
    }
}
