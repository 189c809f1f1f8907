namespace Vantor.UI;

/// <summary>A resident in a room of the season's house, who reads, dances or waters flowers.</summary>
public sealed class SeasonLodger : Component
{
    const float Height = 108, MoveInTime = 0.5f;

    /// <summary>What residents do: their mood, the object in their hands, and how they move.</summary>
    static readonly (string Mood, string? Thing, float Sway, float Hop, Vector2 Hand)[] pastimes =
    [
        ("thoughtful", "season_book", 1.5f, 0, new(0, -6)),
        ("happy", null, 7, 5, default),
        ("neutral", "season_watering_can", 4, 0, new(24, -8)),
    ];

    /// <summary>The characters who can live in a room. Jarrod is excluded, because his picture always holds a hammer.</summary>
    static readonly string[] people = [.. Enum.GetValues<CharacterType>().Where(static one => one is not (CharacterType.NONE or CharacterType.JARROD))
        .Select(static one => $"character_{one.ToString().ToLowerInvariant()}").Where(static one => Icons.HasPortrait($"{one}-neutral-lodger"))];

    Image body = null!, thing = null!;
    float sway, hop, phase;

    public static SeasonLodger Build(SceneObject room)
    {
        var home = room.Child("lodger").Pinned(new(0.5f, 0), new(Height * 0.68f, Height), new(0, 4));
        home.Add<Layer>();
        home.SetActive(false);
        return home.Add<SeasonLodger>(one =>
        {
            one.body = home.Picture(null, Height);
            one.body.Object.Filling();
            one.thing = home.Picture(null, 40);
            one.thing.Object.Pinned(new(0.5f), new(40));
        });
    }

    /// <param name="number">The room's number. It decides who lives there.</param>
    public void MoveIn(int number, bool comesNow)
    {
        if (Object.ActiveSelf)
            return;
        var (mood, what, turn, jump, hand) = pastimes[(number * 7 + number / 3) % pastimes.Length];
        (sway, hop, phase) = (turn, jump, number * 1.7f);
        // the factor makes sure that neighbouring rooms have different residents
        body.Picture = Icons.Portrait($"{people[number * 11 % people.Length]}-{mood}-lodger");
        thing.Object.SetActive(what is not null);
        if (what is not null)
            (thing.Picture, thing.Rect.AnchoredPosition) = (Icons.Portrait(what), hand);
        Object.SetActive(true);
        Object.LocalScale = comesNow ? new(0.2f) : Vector3.One;
        if (comesNow)
            Object.TweenScale(Vector3.One, MoveInTime, Ease.BackOut, 0.35f);
    }

    public void Live(float now)
    {
        var beat = MathF.Sin(now * (hop > 0 ? 5 : 1.6f) + phase);
        Object.LocalAngles = new(0, 0, beat * sway);
        if (hop > 0)
            Rect.AnchoredPosition = new(0, 4 + MathF.Abs(beat) * hop);
    }
}
