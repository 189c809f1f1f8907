namespace Vantor.UI;

/// <summary>
/// Shows a quiz on a sheet of the newspaper. Raises <see cref="SurveyFinished"/> when the player has seen the result and collects the reward.
/// </summary>
public sealed class PersonalityQuizView : Component, ISurveyView
{
    const float CardWidth = 172, CardHeight = 252, PortraitWidth = 330, StoryWidth = 360, ResultHeight = 456;

    /// <summary>How long the old page needs to disappear, and the new one to appear.</summary>
    public const float TurnSeconds = 0.15f;

    /// <summary>The scale of a page in the middle of the turn, when the player sees it from the edge, as a narrow upright strip.</summary>
    public static readonly Vector3 StripScale = new(0.02f, 1, 1);

    /// <summary>For each answered question the index of the result to which the player's answer belongs.</summary>
    readonly List<int> chosenResults = [];
    PersonalityQuiz quiz = null!;
    SceneObject? page;

    public event Action? SurveyFinished;

    /// <summary>The visible buttons: one for each answer to the current question or, after the last question, the button that collects the reward.</summary>
    public List<Button> VisibleButtons { get; } = [];

    public static ISurveyView CreateView(SceneObject parent) => parent.AddChild("quiz").FillParent().Add<PersonalityQuizView>();

    public void LoadSurvey(string surveyUrl)
    {
        quiz = PersonalityQuiz.FindQuizBySurveyUrl(surveyUrl) ?? throw new ArgumentException($"This is no quiz: {surveyUrl}");
        ShowNextQuestion();
    }

    public void Close() => Object.Destroy();

    /// <summary>Turns over the current question, and returns an empty page for the next question or the result.</summary>
    SceneObject ReplacePage()
    {
        VisibleButtons.Clear();
        var oldPage = page;
        var newPage = Object.AddChild("page").FillParent();
        page = newPage;
        newPage.LocalScale = StripScale;
        newPage.SetActive(false);

        // the first page replaces the offer of the quiz, which PopUpSurvey turns over
        if (oldPage is null)
            CallLater(TurnSeconds, () => GrowFromStrip(newPage));
        else
            TurnOver(oldPage, newPage);
        return newPage;
    }

    /// <summary>Lets the old page shrink to a narrow strip, and then the new one grow from it, as if the sheet was turned over.</summary>
    static void TurnOver(SceneObject oldPage, SceneObject newPage)
    {
        oldPage.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        oldPage.TweenScale(StripScale, TurnSeconds, Ease.QuadIn).OnEnd = () =>
        {
            oldPage.Destroy();
            GrowFromStrip(newPage);
        };
    }

    static void GrowFromStrip(SceneObject page)
    {
        if (page.IsDestroyed)
            return;

        page.SetActive(true);
        page.TweenScale(Vector3.One, TurnSeconds, Ease.QuadOut);
    }

    /// <summary>Replaces the page with the first question that the player hasn't answered yet.</summary>
    void ShowNextQuestion()
    {
        var newPage = ReplacePage();
        var questionIndex = chosenResults.Count;
        AddQuestionText(newPage, questionNumber: questionIndex + 1);
        AddAnswerCards(newPage, quiz.QuestionPictures[questionIndex]);
    }

    /// <summary>Adds the number of the question, for example "2 / 5", and the question itself below it.</summary>
    void AddQuestionText(SceneObject page, int questionNumber)
    {
        const float numberTop = 8, questionTop = 44;
        var number = page.AddText($"{questionNumber} / {quiz.QuestionPictures.Length}", Theme.Label with { Align = TextAlign.Centre });
        number.PinAt(Anchor.Top, size: new(200, 24), offset: new(0, -numberTop));

        var question = page.AddText(quiz.GetQuizText($"{questionNumber}"), NewspaperStyle.HeadlineTextStyle with { FontSize = 32 });
        question.PinAt(Anchor.Top, size: new(700, 92), offset: new(0, -questionTop));
    }

    /// <summary>Adds a row of cards below the question. The player answers by tapping one of their pictures.</summary>
    void AddAnswerCards(SceneObject page, string[] pictureNames)
    {
        const float distanceFromTop = 172;
        var rowWidth = pictureNames.Length * CardWidth + (pictureNames.Length - 1) * Theme.SpacingM;
        var row = page.AddRow(spacing: Theme.SpacingM, name: "pictures").CentreChildrenVertically();
        row.PinAt(Anchor.Top, size: new(rowWidth, CardHeight), offset: new(0, -distanceFromTop));

        // the first picture belongs to the first possible result of the quiz, and so on
        for (var index = 0; index < pictureNames.Length; index++)
            VisibleButtons.Add(AddAnswerCard(row, pictureNames[index], result: index));
    }

    /// <summary>Adds a card with one of the pictures from which the player chooses.</summary>
    /// <param name="result">The index of the result to which this answer belongs.</param>
    Button AddAnswerCard(SceneObject row, string pictureName, int result)
    {
        const float pictureSize = CardWidth - 26;
        var style = Theme.GetButtonStyle(ButtonStyle.Secondary).Box;
        var card = row.AddBoxButton(style, () => ChoosePicture(result), $"picture {result}", face =>
        {
            var picture = face.AddPicture(Icons.GetModelPicture(pictureName), pictureSize);
            picture.PinAt(Anchor.Centre, size: new(pictureSize), offset: new(0, 2));
        });
        card.AddClickSound();
        card.Object.SetSize(CardWidth, CardHeight);
        return card;
    }

    void ChoosePicture(int result)
    {
        // ignores the second tap of a double tap, because it would answer the next question
        World.Ui.Input.IgnoreDoubleTap();
        chosenResults.Add(result);
        HelperCore.TriggerAudio("paper_turn");

        var hasNextQuestion = chosenResults.Count < quiz.QuestionPictures.Length;
        if (hasNextQuestion)
            ShowNextQuestion();
        else
            ShowResult(quiz.GetMostFrequentResultIndex(chosenResults));
    }

    /// <summary>Shows the result of the quiz: a portrait at the left, and its story at the right.</summary>
    void ShowResult(int result)
    {
        var newPage = ReplacePage();
        AddPortrait(newPage, quiz.ResultPictures[result]);
        AddStory(newPage, quiz.ResultNames[result]);
    }

    static void AddPortrait(SceneObject page, string pictureName)
    {
        var frame = page.AddChild("portrait");
        frame.PinAt(Anchor.TopLeft, size: new(PortraitWidth, ResultHeight), offset: new(Theme.SpacingXS, -Theme.SpacingL));
        frame.AddBackground(NewspaperStyle.PictureBackgroundStyle with { BorderWidth = 2, BorderColour = NewspaperStyle.LineColour });
        frame.Add<ClipMask>();

        // the picture is a little wider than its frame, which cuts off the edges
        const float pictureSize = PortraitWidth + Theme.SpacingL;
        frame.AddPicture(Icons.GetModelPicture(pictureName), pictureSize).PinAt(Anchor.Bottom, size: new(pictureSize));
    }

    /// <summary>Adds the title and the description of a result, and the button that collects the reward.</summary>
    void AddStory(SceneObject page, string resultName)
    {
        var story = page.AddChild("story");
        story.PinAt(Anchor.TopRight, size: new(StoryWidth, ResultHeight), offset: new(-Theme.SpacingXS, -Theme.SpacingL));

        const float titleHeight = 104, descriptionHeight = 190, descriptionTop = titleHeight + Theme.SpacingXS;
        var title = story.AddText(quiz.GetQuizText(resultName), NewspaperStyle.HeadlineTextStyle with { FontSize = 40, Align = TextAlign.Left });
        title.PinAt(Anchor.TopLeft, size: new(StoryWidth, titleHeight));
        var description = story.AddText(quiz.GetQuizText($"{resultName}_text"), Theme.Body with { FontSize = 23, MinFontSize = 15 });
        description.PinAt(Anchor.TopLeft, size: new(StoryWidth, descriptionHeight), offset: new(0, -descriptionTop));

        // the popup around the quiz collects the reward when it gets this event
        var collectButton = story.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"),
            () => SurveyFinished?.Invoke(), StoryWidth).PressOnEnterKey();
        collectButton.PinAt(Anchor.BottomLeft, size: new(StoryWidth, Theme.ButtonHeight));
        VisibleButtons.Add(collectButton.button);
    }
}
