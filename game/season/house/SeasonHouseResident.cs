namespace Vantor.UI;

/// <summary>A resident in a room of the season's house, who reads, dances or waters flowers.</summary>
public sealed class SeasonHouseResident : Component
{
    const float Height = 108, MoveInTime = 0.5f;

    /// <summary>What residents do: their mood, the object in their hands, and how they move.</summary>
    static readonly (string Mood, string? Thing, float Sway, float Hop, Vector2 Hand)[] activities =
    [
        ("thoughtful", "season_book", 1.5f, 0, new(0, -6)),
        ("happy", null, 7, 5, default),
        ("neutral", "season_watering_can", 4, 0, new(24, -8)),
    ];

    /// <summary>The characters who can live in a room. Jarrod is excluded, because his picture always holds a hammer.</summary>
    static readonly string[] residents = [.. Enum.GetValues<CharacterType>().Where(static one => one is not (CharacterType.NONE or CharacterType.JARROD))
        .Select(static one => $"character_{one.ToString().ToLowerInvariant()}").Where(static one => Icons.HasPortrait($"{one}-neutral-lodger"))];

    Image body = null!, heldObject = null!;
    float swayAngle, jumpHeight, phase;

    public static SeasonHouseResident Build(SceneObject room)
    {
        var home = room.Child("lodger").PinAt(new(0.5f, 0), new(Height * 0.68f, Height), new(0, 4));
        home.Add<TextureLayer>();
        home.SetActive(false);
        return home.Add<SeasonHouseResident>(one =>
        {
            one.body = home.Picture(null, Height);
            one.body.Object.FillParent();
            one.heldObject = home.Picture(null, 40);
            one.heldObject.Object.PinAt(new(0.5f), new(40));
        });
    }

    /// <param name="number">The room's number. It decides who lives there.</param>
    public void MoveIn(int number, bool comesNow)
    {
        if (Object.ActiveSelf)
            return;
        var (mood, what, turn, jump, hand) = activities[(number * 7 + number / 3) % activities.Length];
        (swayAngle, jumpHeight, phase) = (turn, jump, number * 1.7f);
        // the factor makes sure that neighbouring rooms have different residents
        body.Picture = Icons.Portrait($"{residents[number * 11 % residents.Length]}-{mood}-lodger");
        heldObject.Object.SetActive(what is not null);
        if (what is not null)
            (heldObject.Picture, heldObject.Rect.AnchoredPosition) = (Icons.Portrait(what), hand);
        Object.SetActive(true);
        Object.LocalScale = comesNow ? new(0.2f) : Vector3.One;
        if (comesNow)
            Object.TweenScale(Vector3.One, MoveInTime, Ease.BackOut, 0.35f);
    }

    public void Animate(float now)
    {
        var beat = MathF.Sin(now * (jumpHeight > 0 ? 5 : 1.6f) + phase);
        Object.LocalAngles = new(0, 0, beat * swayAngle);
        if (jumpHeight > 0)
            Rect.AnchoredPosition = new(0, 4 + MathF.Abs(beat) * jumpHeight);
    }
}
