namespace Vantor;

/// <summary>A sculptor who works at the pedestal of a square while it is empty, and otherwise looks at the statue from some distance.</summary>
sealed class StatueSculptor : Component
{
    const float WalkSpeed = 3.2f;

    /// <summary>The name of the routine that controls the sculptor. A new walk ends the previous one.</summary>
    const string ActivityRoutine = "activity";

    static readonly (Vector3 Position, float Angle) workPlace = (new(0.2f, 0.23f, 1.9f), 180), viewingPlace = (new(-1.6f, 0.22f, 3.1f), 153);

    ModelView person = null!;
    MovingPartAnimator hammering = null!;
    bool isWorking;

    /// <param name="isWorking">True if the sculptor works at the pedestal from the beginning.</param>
    public static StatueSculptor AddTo(SceneObject square, bool isWorking)
    {
        var (position, angle) = isWorking ? workPlace : viewingPlace;
        var person = CheeringPeopleAnimations.AddPerson(square, "sculptor", position, angle);
        MovingPartAnimator.AddToModel(person);
        return person.Object.Add<StatueSculptor>(sculptor =>
        {
            sculptor.person = person;
            sculptor.hammering = person.Object.Get<MovingPartAnimator>()!;
            sculptor.hammering.Enabled = isWorking;
            sculptor.isWorking = isWorking;
        });
    }

    /// <summary>Lets the sculptor walk to the pedestal and work there, or step back from it. Does nothing if the sculptor already does this.</summary>
    public void SetWorking(bool mustWork)
    {
        if (mustWork == isWorking)
            return;

        isWorking = mustWork;
        if (IsActiveAndEnabled)
            StartRoutine(ActivityRoutine, WalkToPlace());
        else
            MoveToPlaceAtOnce();
    }

    /// <summary>Ends a walk while the city is hidden.</summary>
    protected override void OnDisabled() => MoveToPlaceAtOnce();

    void MoveToPlaceAtOnce()
    {
        var (position, angle) = isWorking ? workPlace : viewingPlace;
        person.MoveLegs(0);
        Object.LocalPosition = position;
        Object.LocalEulerAngles = new(0, angle, 0);
        hammering.Enabled = isWorking;
    }

    IEnumerator WalkToPlace()
    {
        hammering.Enabled = false;
        var (position, angle) = isWorking ? workPlace : viewingPlace;
        yield return CheeringPeopleAnimations.MakePersonWalk(person, position, WalkSpeed, angle);
        hammering.Enabled = isWorking;
    }
}
