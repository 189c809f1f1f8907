namespace Vantor;

/// <summary>A personality quiz, for example which bidder the player resembles. Each question offers one picture for each possible result.</summary>
/// <param name="QuizName">Name of the quiz, which its address and the keys of its texts contain.</param>
/// <param name="ResultNames">The possible results, by the keys of their texts.</param>
/// <param name="ResultPictures">The picture of each possible result, in the same order.</param>
/// <param name="QuestionPictures">For each question the pictures to choose from, one for each result in the same order.</param>
public sealed record PersonalityQuiz(string QuizName, string[] ResultNames, string[] ResultPictures, string[][] QuestionPictures)
{
    const string UrlPrefix = "quiz:";

    static readonly PersonalityQuiz[] allQuizzes =
    [
        new(
            QuizName: "bidder",
            ResultNames: ["cricket", "cindy", "roger", "grace"],
            ResultPictures: ["character_cricket-happy-half", "character_cindy-happy-half", "character_roger-thoughtful-half", "character_grace-happy-half"],
            QuestionPictures:
            [
                ["stage_microphone", "golden_mirror", "coffee_mug", "old_typewriter"],
                ["snare_drum", "ruby_necklace", "cardboard_box", "desk_calculator"],
                ["arcade_cabinet", "jewelled_egg", "tool_box", "pocket_watch"],
                ["street_skateboard", "red_roadster", "pickup_city", "bicycle"],
                ["dancing_shoe", "evening_handbag", "felt_slippers", "penny_jar"],
            ]),
        new(
            QuizName: "find",
            ResultNames: ["rubber_duck", "alarm_clock", "jack_in_the_box", "old_globe"],
            ResultPictures: ["rubber_duck", "alarm_clock", "jack_in_the_box", "old_globe"],
            QuestionPictures:
            [
                ["life_ring", "grandfather_clock", "dragon_puppet", "brass_telescope"],
                ["felt_slippers", "coffee_mill", "top_hat", "cowboy_boot"],
                ["teddy_bear", "desk_stapler", "carnival_mask", "folding_camera"],
                ["beach_ball", "pocket_watch", "paper_crown", "ship_in_bottle"],
                ["music_box", "reception_bell", "boxing_glove", "lighthouse"],
            ]),
    ];

    /// <summary>Returns the quiz with this survey address, or null if the survey isn't a quiz. The address may have parameters after a question mark.</summary>
    public static PersonalityQuiz? FindQuizBySurveyUrl(string surveyUrl)
    {
        var urlWithoutParameters = surveyUrl.Split('?')[0];
        return Array.Find(allQuizzes, quiz => urlWithoutParameters == UrlPrefix + quiz.QuizName);
    }

    /// <summary>Returns the index of the result whose pictures the player tapped most often. If several are equal, returns the first of them.</summary>
    public int GetMostFrequentResultIndex(IReadOnlyList<int> resultIndexesOfTappedPictures)
    {
        var resultIndexes = Enumerable.Range(0, ResultNames.Length);
        return resultIndexes.MaxBy(CountTaps);

        int CountTaps(int resultIndex) => resultIndexesOfTappedPictures.Count(tappedResult => tappedResult == resultIndex);
    }

    public string GetQuizText(string key) => StringTables.Get(TextTables.KioskTableName, $"quiz_{QuizName}_{key}");
}
