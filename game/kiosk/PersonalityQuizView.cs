namespace Vantor.UI;

/// <summary>
/// Shows a quiz on a sheet of the newspaper. Raises <see cref="SurveyFinished"/> when the player has seen the result and collects the reward.
/// </summary>
public sealed class PersonalityQuizView : Component, ISurveyView
{
    const float CardWidth = 172, CardHeight = 252, PhotoWidth = 330, PhotoHeight = 456, TurnSeconds = 0.18f;

    readonly List<int> chosenResults = [];
    PersonalityQuiz quiz = null!;
    SceneObject page = null!;

    public event Action? SurveyFinished;

    /// <summary>The visible buttons: one for each answer to the current question or, after the last question, the button that collects the reward.</summary>
    public List<Button> VisibleButtons { get; } = [];

    public static ISurveyView CreateView(SceneObject parent) => parent.AddChild("quiz").FillParent().Add<PersonalityQuizView>();

    public void LoadSurvey(string surveyUrl)
    {
        quiz = PersonalityQuiz.FindQuizBySurveyUrl(surveyUrl) ?? throw new ArgumentException($"This is no quiz: {surveyUrl}");
        ShowQuestion();
    }

    public void Close() => Object.Destroy();

    SceneObject ReplacePage()
    {
        VisibleButtons.Clear();
        if (chosenResults.Count > 0)
            page.Destroy();
        return page = Object.AddChild("page").FillParent();
    }

    void ShowQuestion()
    {
        var sheet = ReplacePage();
        var question = chosenResults.Count;
        sheet.AddText($"{question + 1} / {quiz.QuestionPictures.Length}", Theme.Label with { Align = TextAlign.Centre })
            .PinAt(Anchor.Top, size: new(200, 24), offset: new(0, -8));
        sheet.AddText(quiz.GetQuizText($"{question + 1}"), NewspaperStyle.HeadlineTextStyle with { FontSize = 32 })
            .PinAt(Anchor.Top, size: new(700, 92), offset: new(0, -44));
        var row = sheet.AddRow(null, Theme.SpacingM, name: "pictures")
            .PinAt(Anchor.Top, size: new(4 * CardWidth + 3 * Theme.SpacingM, CardHeight), offset: new(0, -172)).CentreChildren();
        for (var index = 0; index < quiz.ResultNames.Length; index++)
        {
            var result = index;
            var card = row.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Secondary).Box, () => ChoosePicture(result), $"picture {index}",
                face => face.AddPicture(Icons.GetPortrait(quiz.QuestionPictures[question][result]), CardWidth - 26).Object.PinAt(Anchor.Centre,
                    size: new(CardWidth - 26), offset: new(0, 2))).AddClickSound();
            card.Object.SetSize(CardWidth, CardHeight);
            VisibleButtons.Add(card);
        }
    }

    void ChoosePicture(int result)
    {
        // ignores the second tap of a double tap, because it would answer the next question
        World.Ui.Input.IgnoreDoubleTap();
        chosenResults.Add(result);
        HelperCore.TriggerAudio("paper_turn");
        if (chosenResults.Count < quiz.QuestionPictures.Length)
            ShowQuestion();
        else
            ShowResult(quiz.GetMostFrequentResultIndex(chosenResults));
    }

    /// <summary>Turns the sheet over and shows the result of the quiz.</summary>
    void ShowResult(int result)
    {
        var sheet = ReplacePage();
        var name = quiz.ResultNames[result];
        var photo = sheet.AddChild("portrait").PinAt(Anchor.TopLeft, size: new(PhotoWidth, PhotoHeight), offset: new(Theme.SpacingXS, -Theme.SpacingL));
        photo.AddBackground(NewspaperStyle.PictureBackgroundStyle with { BorderWidth = 2, BorderColour = NewspaperStyle.LineColour });
        photo.Add<ClipMask>();
        photo.AddPicture(Icons.GetPortrait(quiz.ResultPictures[result]), PhotoWidth + Theme.SpacingL)
            .PinAt(Anchor.Bottom, size: new(PhotoWidth + Theme.SpacingL));
        var story = sheet.AddChild("story").PinAt(Anchor.TopRight, size: new(360, PhotoHeight), offset: new(-Theme.SpacingXS, -Theme.SpacingL));
        story.AddText(quiz.GetQuizText(name), NewspaperStyle.HeadlineTextStyle with { FontSize = 40, Align = TextAlign.Left })
            .PinAt(Anchor.TopLeft, size: new(360, 104));
        story.AddText(quiz.GetQuizText($"{name}_text"), Theme.Body with { FontSize = 23, MinFontSize = 15 })
            .PinAt(Anchor.TopLeft, size: new(360, 190), offset: new(0, -112));
        var thanks = story.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"),
            () => SurveyFinished?.Invoke(), 360).PressOnEnterKey();
        thanks.PinAt(Vector2.Zero, size: new(360, Theme.ButtonHeight));
        VisibleButtons.Add(thanks.button);
        sheet.LocalScale = new(0.02f, 1, 1);
        sheet.TweenScale(Vector3.One, TurnSeconds, Ease.QuadOut);
    }
}
