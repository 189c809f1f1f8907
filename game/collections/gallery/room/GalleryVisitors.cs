namespace Vantor;

/// <summary>People who come into a gallery room after it was opened to visitors. They look at the items, wave, and leave again.</summary>
sealed class GalleryVisitors : Component
{
    const float WalkSpeed = 2.2f, VisitorScale = 0.88f, ViewingSeconds = 2.4f, WavingSeconds = 1.7f;

    /// <summary>The ways from the entrances to the places from which the visitors look at the items. No visitor covers an item or another visitor there, and the
    /// bar below the room covers none of them. The child comes in behind the lady, so that neither passes the other.</summary>
    static readonly (string Model, Vector3 Entrance, Vector3 Place, float FacingDegrees)[] visits =
    [
        ("person_lady", new(-7.4f, 0, 2.4f), new(-2.5f, 0, 1), 110),
        ("person_gentleman", new(6.6f, 0, 2.2f), new(2.5f, 0, 1), 250),
        ("person_child", new(-8.8f, 0, 2.4f), new(-3.4f, 0, 1.9f), 150),
    ];

    readonly List<ModelView> visitors = [];

    /// <summary>Lets the visitors come in. Those of an earlier call disappear.</summary>
    public void WalkIn()
    {
        RemoveVisitors();
        foreach (var (model, entrance, place, facingDegrees) in visits)
        {
            // at first, the visitor faces the middle of the room
            var isEntranceAtLeft = entrance.X < 0;
            var degreesToMiddle = isEntranceAtLeft ? 90 : -90;
            var visitor = CheeringPeopleAnimations.AddPerson(Object, model, entrance, facingDegrees: degreesToMiddle);
            visitor.Object.LocalScale = new(VisitorScale);
            visitors.Add(visitor);
            StartRoutine(Visit(visitor, entrance, place, facingDegrees));
        }
    }

    static IEnumerator Visit(ModelView visitor, Vector3 entrance, Vector3 place, float facingDegrees)
    {
        yield return CheeringPeopleAnimations.MakePersonWalk(visitor, place, WalkSpeed, finalFacingDegrees: facingDegrees);
        yield return new WaitSeconds(ViewingSeconds);
        CheeringPeopleAnimations.MakePersonWave(visitor, WavingSeconds);
        yield return new WaitSeconds(WavingSeconds);
        yield return CheeringPeopleAnimations.MakePersonWalk(visitor, entrance, WalkSpeed);
        visitor.Object.SetActive(false);
    }

    /// <summary>Removes the visitors when the player edits the room again.</summary>
    protected override void OnDisabled() => RemoveVisitors();

    void RemoveVisitors()
    {
        visitors.ForEach(static visitor => visitor.Object.Destroy());
        visitors.Clear();
    }
}
