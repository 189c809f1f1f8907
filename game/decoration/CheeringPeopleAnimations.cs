namespace Vantor;

/// <summary>Adds people to the city, and animates how they cheer.</summary>
public static class CheeringPeopleAnimations
{
    const float JumpHeight = 0.55f, JumpSeconds = 0.34f, SecondsBetweenPeople = 0.11f;

    /// <summary>The speed of running people, in metres per second.</summary>
    const float RunSpeed = 4.2f;

    /// <summary>Adds a person to the city.</summary>
    /// <param name="facingDegrees">The direction in which the person looks, as an angle around the vertical axis.</param>
    /// <param name="skinIndex">Selects one of the model's skins. 0 is the basic skin. After the last skin, the first one follows again.</param>
    public static ModelView AddPerson(SceneObject parent, string modelName, Vector3 position, float facingDegrees, int skinIndex = 0)
    {
        var person = new SceneObject(modelName, parent)
        {
            LocalPosition = position,
            LocalEulerAngles = new(0, facingDegrees, 0),
            LocalScale = new(1.15f),
        };
        return person.Add<ModelView>(view =>
        {
            view.ModelName = modelName;
            view.MovesConstantly = true;

            const string basicSkin = "";
            string[] skins = [basicSkin, .. view.Model.SkinNames];
            view.SkinName = skins[skinIndex % skins.Length];
        });
    }

    /// <summary>Throws ten caps into the air.</summary>
    public static void ThrowCaps(SceneObject parent, Vector3 position, string capModelName)
    {
        var caps = new SceneObject("caps", parent) { LocalPosition = position }.Add<ParticleEffect>(effect => effect.Style = new()
        {
            ModelName = capModelName,
            ParticlesAtStart = 10,
            MaxParticleCount = 10,
            LifetimeSeconds = 2.2f,
            StartArea = new(3, 0, 1),
            Speed = new(0, 8, 0),
            SpeedSpread = new(1.6f, 1.4f, 1.6f),
            Gravity = 8,
            SizeOverTime = new(1, 1, 0.8f),
            MaxTumbleDegreesPerSecond = 400,
        });

        // the caps are in the air now, and no more follow
        caps.Stop();
    }

    /// <summary>Lets people jump for joy, each a little later than the previous one.</summary>
    public static void MakePeopleCheer(IReadOnlyList<ModelView> people, int jumpCount = 5)
    {
        for (var index = 0; index < people.Count; index++)
        {
            var person = people[index];
            person.StartRoutine(nameof(AnimateJumps), AnimateJumps(person, delaySeconds: index * SecondsBetweenPeople, jumpCount));
        }
    }

    static IEnumerator AnimateJumps(ModelView person, float delaySeconds, int jumpCount)
    {
        var groundPosition = person.Object.LocalPosition;
        try
        {
            yield return new WaitSeconds(delaySeconds);

            for (var elapsedSeconds = 0f; elapsedSeconds < jumpCount * JumpSeconds; elapsedSeconds += person.World.Time.DeltaSeconds)
            {
                // rises and falls once for each jump
                var height = MathF.Abs(MathF.Sin(elapsedSeconds / JumpSeconds * MathF.PI)) * JumpHeight;
                person.Object.LocalPosition = groundPosition + new Vector3(0, height, 0);
                yield return null;
            }
        }
        finally
        {
            // this also happens if the person begins to cheer again in the middle of a jump
            person.Object.LocalPosition = groundPosition;
        }
    }

    /// <summary>Lets a person run from a start position to the current one, and then cheer.</summary>
    public static void MakePersonRunAndCheer(ModelView person, Vector3 startPosition) =>
        person.StartRoutine(AnimateRunAndCheer(person, startPosition));

    /// <summary>Moves a person along a straight path with a constant speed. At the end, the person turns back to the original direction and jumps.</summary>
    static IEnumerator AnimateRunAndCheer(ModelView person, Vector3 startPosition)
    {
        var endPosition = person.Object.LocalPosition;
        var finalAngles = person.Object.LocalEulerAngles;
        var path = endPosition - startPosition;
        var pathLength = path.Length();

        LookInDirection(person, path);
        var distance = 0f;
        while (distance < pathLength)
        {
            distance += RunSpeed * person.World.Time.DeltaSeconds;

            // moves the person's legs and arms
            person.WalkedMetres = distance;
            person.Object.LocalPosition = startPosition + path * MathF.Min(1, distance / pathLength);
            yield return null;
        }

        person.Object.LocalEulerAngles = finalAngles;
        person.Object.LocalPosition = endPosition;
        MakePeopleCheer([person], jumpCount: 12);
    }

    /// <summary>Turns a person around the vertical axis.</summary>
    static void LookInDirection(ModelView person, Vector3 direction)
    {
        var degrees = MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI;
        person.Object.LocalEulerAngles = new(0, degrees, 0);
    }
}
