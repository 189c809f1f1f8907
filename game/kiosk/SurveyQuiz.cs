namespace Vantor;

/// <summary>A personality quiz, for example which bidder the player resembles. Each question offers one picture for each possible result.</summary>
/// <param name="Name">Name of the quiz, which its address and the keys of its texts contain.</param>
/// <param name="Results">The possible results, by the keys of their texts.</param>
/// <param name="Portraits">The picture of each possible result, in the same order.</param>
/// <param name="Questions">For each question the pictures to choose from, one for each result in the same order.</param>
public sealed record SurveyQuiz(string Name, string[] Results, string[] Portraits, string[][] Questions)
{
    const string Address = "quiz:";

    static readonly SurveyQuiz[] all =
    [
        new("bidder", ["cricket", "cindy", "roger", "grace"],
        ["character_cricket-happy-half", "character_cindy-happy-half", "character_roger-thoughtful-half", "character_grace-happy-half"],
        [
            ["stage_microphone", "golden_mirror", "coffee_mug", "old_typewriter"],
            ["snare_drum", "ruby_necklace", "cardboard_box", "desk_calculator"],
            ["arcade_cabinet", "jewelled_egg", "tool_box", "pocket_watch"],
            ["street_skateboard", "red_roadster", "pickup_city", "bicycle"],
            ["dancing_shoe", "evening_handbag", "felt_slippers", "penny_jar"],
        ]),
        new("find", ["rubber_duck", "alarm_clock", "jack_in_the_box", "old_globe"], ["rubber_duck", "alarm_clock", "jack_in_the_box", "old_globe"],
        [
            ["life_ring", "grandfather_clock", "dragon_puppet", "brass_telescope"],
            ["felt_slippers", "coffee_mill", "top_hat", "cowboy_boot"],
            ["teddy_bear", "desk_stapler", "carnival_mask", "folding_camera"],
            ["beach_ball", "pocket_watch", "paper_crown", "ship_in_bottle"],
            ["music_box", "reception_bell", "boxing_glove", "lighthouse"],
        ]),
    ];

    /// <summary>Returns the quiz with this survey address, or null if the survey isn't a quiz.</summary>
    public static SurveyQuiz? Find(string address) => Array.Find(all, quiz => address.Split('?')[0] == Address + quiz.Name);

    /// <summary>Returns the index of the result whose pictures the player tapped most often. If several are equal, returns the first of them.</summary>
    public int FindResult(IReadOnlyList<int> tappedResults) => Enumerable.Range(0, Results.Length).MaxBy(result => tappedResults.Count(tap => tap == result));

    public string Text(string key) => StringTables.Get(Texts.Kiosk, $"quiz_{Name}_{key}");
}
