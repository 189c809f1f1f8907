namespace Vantor;

/// <summary>Where a person looks at the statue of a square.</summary>
/// <param name="Model">The model of the person at this place.</param>
/// <param name="Angle">The direction in which the person looks, in degrees.</param>
/// <param name="Entrance">The point where the person comes and goes. It is outside the picture while the player chooses a statue.</param>
readonly record struct StatueAdmirerPlace(string Model, Vector3 Position, float Angle, Vector3 Entrance);

/// <summary>A person who walks to a statue, looks at it, and walks away again.</summary>
sealed class StatueAdmirer : Component
{
    const float WalkSpeed = 2.6f, ResizeSeconds = 0.25f, JumpSeconds = 0.45f;

    /// <summary>The name of the routine that controls the person. Leaving ends the arrival.</summary>
    const string VisitRoutine = "visit";

    ModelView person = null!;
    StatueAdmirerPlace place;

    /// <summary>The model that the person has while walking. People who sit stand up for this.</summary>
    string WalkingModel => place.Model == "person_sitting" ? "person_standing" : place.Model;

    /// <param name="isAlreadyThere">True if the person is at the place at once, false to let the person walk there.</param>
    public static StatueAdmirer AddTo(SceneObject square, StatueAdmirerPlace place, int skinIndex, bool isAlreadyThere)
    {
        var person = CheeringPeopleAnimations.AddPerson(square, place.Model, place.Position, place.Angle, skinIndex);
        var admirer = person.Object.Add<StatueAdmirer>(admirer =>
        {
            admirer.person = person;
            admirer.place = place;
        });
        if (!isAlreadyThere)
            admirer.StartRoutine(VisitRoutine, admirer.WalkToPlace());
        return admirer;
    }

    IEnumerator WalkToPlace()
    {
        person.ModelName = WalkingModel;
        Object.LocalPosition = place.Entrance;
        var fullSize = Object.LocalScale;
        Object.LocalScale = default;
        Object.TweenScale(fullSize, ResizeSeconds);
        yield return CheeringPeopleAnimations.MakePersonWalk(person, place.Position, WalkSpeed, place.Angle);
        person.ModelName = place.Model;
    }

    /// <summary>Lets the person walk away, and then removes the person.</summary>
    public void Leave() => StartRoutine(VisitRoutine, WalkAway());

    IEnumerator WalkAway()
    {
        person.ModelName = WalkingModel;
        yield return CheeringPeopleAnimations.MakePersonWalk(person, place.Entrance, WalkSpeed);
        yield return Object.TweenScale(default, ResizeSeconds);
        Object.Destroy();
    }

    /// <summary>Adds a sculptor who jumps down from a pedestal and walks away.</summary>
    public static void AddLeavingSculptor(SceneObject square, Vector3 position)
    {
        var sculptor = CheeringPeopleAnimations.AddPerson(square, "sculptor_walking", position, facingDegrees: 0);
        var admirer = sculptor.Object.Add<StatueAdmirer>(admirer =>
        {
            admirer.person = sculptor;
            admirer.place = new("sculptor_walking", position, 0, Entrance: new(-11, 0.22f, 1));
        });
        admirer.StartRoutine(VisitRoutine, admirer.JumpDownAndWalkAway());
    }

    IEnumerator JumpDownAndWalkAway()
    {
        const float jumpHeight = 0.5f;
        var start = Object.LocalPosition;
        var end = new Vector3(-3, 0.22f, 1.1f);
        yield return this.TweenValue(static () => 0, 1, progress =>
        {
            var height = MathF.Sin(progress * MathF.PI) * jumpHeight;
            Object.LocalPosition = Vector3.Lerp(start, end, progress) + new Vector3(0, height, 0);
        }, JumpSeconds, Ease.Linear);
        yield return WalkAway();
    }
}
