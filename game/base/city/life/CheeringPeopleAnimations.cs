namespace Vantor;

/// <summary>Adds people to the city, and animates how they cheer.</summary>
public static class CheeringPeopleAnimations
{
    /// <summary>The name of the routine that moves a person. A new movement ends the previous one.</summary>
    const string MovementRoutine = "movement";

    const float PersonScale = 1.15f, JumpHeight = 0.55f, JumpSeconds = 0.34f, SecondsBetweenPeople = 0.11f;

    /// <summary>Adds a person to the city.</summary>
    /// <param name="facingDegrees">The direction in which the person looks, as an angle around the vertical axis.</param>
    /// <param name="skinIndex">Selects one of the model's skins. 0 is the basic skin. After the last skin, the first one follows again.</param>
    public static ModelView AddPerson(SceneObject parent, string modelName, Vector3 position, float facingDegrees, int skinIndex = 0)
    {
        var person = new SceneObject(modelName, parent)
        {
            LocalPosition = position,
            LocalEulerAngles = new(0, facingDegrees, 0),
            LocalScale = new(PersonScale),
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
            person.StartRoutine(MovementRoutine, AnimateJumps(person, delaySeconds: index * SecondsBetweenPeople, jumpCount));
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
                var completedJumps = elapsedSeconds / JumpSeconds;
                var height = Maths.GetHopHeight(completedJumps) * JumpHeight;
                person.Object.LocalPosition = groundPosition + new Vector3(0, height, 0);
                yield return null;
            }
        }
        finally
        {
            // back to the ground, also if another movement ends this one in the middle of a jump
            person.Object.LocalPosition = groundPosition;
        }
    }

    /// <summary>Lets a person raise an arm and wave for some seconds.</summary>
    public static void MakePersonWave(ModelView person, float seconds) => person.StartRoutine(MovementRoutine, AnimateWave(person, seconds));

    static IEnumerator AnimateWave(ModelView person, float seconds)
    {
        const float hangingDegrees = -9, raisedDegrees = -150, maxWaveDegrees = 16;
        const float wavesPerSecond = 2.2f, raiseSeconds = 0.3f;

        // in this state, the arm is a part of its own that can be turned
        person.ModelStateName = "act_wave";
        try
        {
            var arm = person.FindPart("waving_arm");
            for (var elapsedSeconds = 0f; elapsedSeconds < seconds; elapsedSeconds += person.World.Time.DeltaSeconds)
            {
                // the arm is raised at the beginning, and lowered at the end. 0 is the hanging arm, and 1 the raised one
                var secondsToStartOrEnd = MathF.Min(elapsedSeconds, seconds - elapsedSeconds);
                var raisedFraction = Ease.SineInOut.GetProgress(Math.Clamp(secondsToStartOrEnd / raiseSeconds, 0, 1));

                var waveDegrees = maxWaveDegrees * MathF.Sin(elapsedSeconds * wavesPerSecond * MathF.Tau);
                arm?.LocalEulerAngles = new(0, 0, Maths.Lerp(hangingDegrees, raisedDegrees + waveDegrees, raisedFraction));
                yield return null;
            }
        }
        finally
        {
            // the normal state, in which the arm hangs down
            person.ModelStateName = "";
        }
    }

    /// <summary>Lets a person walk to another place in a straight line, and then turn to a direction.</summary>
    /// <param name="finalFacingDegrees">The direction in which the person looks at the end, as an angle around the vertical axis, or null for the direction of
    /// the walk.</param>
    public static Routine MakePersonWalk(ModelView person, Vector3 destination, float metresPerSecond, float? finalFacingDegrees = null) =>
        MakePersonWalk(person, [destination], metresPerSecond, finalFacingDegrees);

    /// <summary>Lets a person walk from one place to the next, without a stop, and then turn to a direction.</summary>
    /// <param name="finalFacingDegrees">The direction in which the person looks at the end, as an angle around the vertical axis, or null for the direction of
    /// the last part of the way.</param>
    public static Routine MakePersonWalk(ModelView person, Vector3[] places, float metresPerSecond, float? finalFacingDegrees = null) =>
        person.StartRoutine(MovementRoutine, AnimateWalk(person, places, metresPerSecond, finalFacingDegrees));

    static IEnumerator AnimateWalk(ModelView person, Vector3[] places, float metresPerSecond, float? finalFacingDegrees)
    {
        var start = person.Object.LocalPosition;
        var wayAngle = 0f;
        var metresBeforeStart = 0f;
        foreach (var destination in places)
        {
            var way = destination - start;
            var wayLength = way.Length();
            wayAngle = GetAngle(way);

            for (var walkedMetres = 0f; walkedMetres < wayLength; walkedMetres += metresPerSecond * person.World.Time.DeltaSeconds)
            {
                // the body rises a little with each step. The legs need the distance in metres of the person's model, which is enlarged here
                var stepHeight = person.MoveLegs((metresBeforeStart + walkedMetres) / PersonScale);
                person.Object.LocalPosition = Vector3.Lerp(start, destination, walkedMetres / wayLength) + new Vector3(0, stepHeight, 0);
                TurnTowards(person, wayAngle);
                yield return null;
            }

            metresBeforeStart += wayLength;
            start = destination;
        }

        person.MoveLegs(0);
        person.Object.LocalPosition = start;

        // the person has arrived, and turns on the spot until the direction is right
        var finalAngle = finalFacingDegrees ?? wayAngle;
        var currentAngle = TurnTowards(person, finalAngle);
        while (!AreNearlyEqual(currentAngle, finalAngle))
        {
            yield return null;
            currentAngle = TurnTowards(person, finalAngle);
        }
    }

    /// <summary>Turns a person towards an angle, as far as a person can turn in one frame. Returns the person's new angle in degrees.</summary>
    static float TurnTowards(ModelView person, float targetAngle)
    {
        var currentAngle = GetAngle(Vector3.Transform(Vector3.UnitZ, person.Object.LocalRotation));
        var newAngle = WalkingPeople.TurnTowards(currentAngle, targetAngle, person.World.Time.DeltaSeconds);
        person.Object.LocalEulerAngles = new(0, newAngle, 0);
        return newAngle;
    }

    /// <summary>Compares two angles in degrees. An angle and the same angle after a whole turn are equal.</summary>
    static bool AreNearlyEqual(float angle, float targetAngle)
    {
        const float tolerance = 0.5f;
        return MathF.Abs(MathF.IEEERemainder(targetAngle - angle, 360)) < tolerance;
    }

    /// <summary>Returns the angle around the vertical axis at which a person looks in this direction, in degrees.</summary>
    static float GetAngle(Vector3 direction) => MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI;
}
