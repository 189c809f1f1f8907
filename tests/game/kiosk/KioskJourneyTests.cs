using Tests.Game.City;

namespace Tests.Game.Kiosk;

/// <summary>Tests the kiosk in the city, with its newspapers, surveys and the guest book.</summary>
public sealed class KioskJourneyTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    /// <summary>Returns a text without its soft hyphens.</summary>
    static string GetPlainText(string table, string key) => StringTables.Get(table, key).Replace("\u00ad", "");

    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    public void Four_newspapers_are_available_each_day_and_name_the_correct_season(string language)
    {
        StartInCity();
        StringTables.Language = language;
        var newsSettings = GameData.Get<SettingsNewsConfigScriptable>().Data;

        // checks each day of a year, at noon
        var newestPaperIds = new HashSet<string>();
        for (var day = new DateTime(2031, 1, 1, 12, 0, 0, DateTimeKind.Utc); day.Year == 2031; day = day.AddDays(1))
        {
            // newspapers are only for players from level 6 on
            Assert.Empty(newsSettings.GetActiveNews(level: 5, day));
            var papers = newsSettings.GetActiveNews(level: 6, day);
            Assert.Equal(4, papers.Select(static paper => paper.id).Distinct().Count());

            // each newspaper is checked once, on the day on which it appears
            var newestPaper = papers[0];
            newestPaperIds.Add(newestPaper.id);
            var isFromToday = newestPaper.dateTime.Date == day.Date;
            if (isFromToday)
                AssertNamesSeason(newestPaper, day, language);
        }

        // two newspapers appear in each of the six seasons; on January 1, the newest one is still from the previous year
        const int PapersOfYear = 6 * 2, PapersOfPreviousYear = 1;
        Assert.Equal(PapersOfYear + PapersOfPreviousYear, newestPaperIds.Count);
    }

    /// <summary>Checks that a newspaper names the season in which it appears, and what is special about this part of the season.</summary>
    static void AssertNamesSeason(NewsData paper, DateTime day, string language)
    {
        var seasons = Vantor.CurrentSeason.AllSeasonsSettings;
        var season = seasons.GetCurrentSeason(day)!;
        var text = HelperCore.FindLanguageEntry(paper.localization, language).description;
        AssertMentions(TextTables.SeasonPass, season.seasonNameLocalizationId);

        var isFirstOfSeason = paper.id.Contains("_begins");
        if (isFirstOfSeason)
        {
            // the first newspaper of a season must also name the relics and the skin that the player can win
            Assert.All(season.relicItems, relic => AssertMentions(TextTables.Items, relic.itemConfigId));
            AssertMentions(DecorationTexts.TableName, season.skinId);
        }
        else
        {
            // the second newspaper must also name the next season, which starts when this one ends
            var nextSeason = seasons.GetCurrentSeason(season.endDate)!;
            AssertMentions(TextTables.SeasonPass, nextSeason.seasonNameLocalizationId);
        }

        void AssertMentions(string textTable, string textKey) => Assert.Contains(GetPlainText(textTable, textKey), text);
    }

    [Fact]
    public void New_newspaper_opens_automatically_only_once()
    {
        // a new player must not see the newspapers of the past weeks
        AdvanceClockTo("2031-02-10 12:00");
        StartInCity();
        Assert.False(RestartOpensNewspaper());

        // the next newspaper appears on February 14 at 10:00; it must open at the first start after that, but not at the second
        AdvanceClockTo("2031-02-14 12:00");
        Assert.True(RestartOpensNewspaper());
        Assert.False(RestartOpensNewspaper());
    }

    [Fact]
    public void Back_key_closes_the_newspaper()
    {
        StartInCity();
        Send(new TriggerOpenPopup(PopupNews.PageName));
        RunUntilPopupOpens(PopupNews.PageName);
        RunSeconds(1);

        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    [Fact]
    public void Newspaper_is_not_fully_redrawn_in_each_frame_of_its_animation()
    {
        const int AnimationFrames = 40, PixelsOfScreen = 1280 * 720;
        StartInCity();
        Send(new TriggerOpenPopup(PopupNews.PageName));
        RunUntil(static () => World.Current.Scenes.Find<PopupNews>() is { entries.Count: > 0 });

        // draws the whole newspaper once, which doesn't count
        var device = new PixelCounter();
        StepWorld(2);
        World.Ui.Renderer.Draw(device);
        device.PixelCount = 0;

        // all frames of the animation together may redraw at most as many pixels as one full screen
        for (var frame = 0; frame < AnimationFrames; frame++)
        {
            StepWorld(1);
            World.Ui.Renderer.Draw(device);
        }

        Assert.InRange(device.PixelCount, 0, PixelsOfScreen);
    }

    /// <summary>True if the newspaper has been open at any time since the last call of <see cref="RestartOpensNewspaper"/>.</summary>
    bool hasNewspaperOpened;

    protected override void OnStepWhileWaiting() =>
        hasNewspaperOpened |= World.Scenes.Find<PopupNews>() is not null && Pages.IsTopPopup(PopupNews.PageName);

    /// <summary>Restarts the game, and returns whether the newspaper opens by itself.</summary>
    bool RestartOpensNewspaper()
    {
        // this flag keeps the newspaper from opening a second time; a real restart resets it, too
        World.GetSingleton<PopupNews.NewspaperPopupState>().alreadyQueuedOpening = false;

        // while the game runs, OnStepWhileWaiting sets this to true if the newspaper opens
        hasNewspaperOpened = false;
        ReopenGame();
        WaitForCityAndClosePopups();
        return hasNewspaperOpened;
    }

    [Fact]
    public void Survey_reward_is_paid_once_despite_a_server_restart()
    {
        const int SurveyReward = 10;
        StartInCity();
        var expectedGems = Player.playerWallet.Gems + SurveyReward;
        OpenSurveyPopup();
        AnswerSurveyDuringServerRestart();

        // the popup must not offer the same survey again
        OpenSurveyPopup();
        Assert.Null(PopUpSurvey.FindAvailableSurvey());

        // the game and the server must both have added the reward once
        RunUntil(() => Player.playerWallet.Gems == expectedGems);
        Assert.Equal(expectedGems, ServerPlayer.playerWallet.Gems);
        Assert.Equal("quiz_bidder", Player.playerSurveys.collectedSurveys.Single());
    }

    void OpenSurveyPopup()
    {
        Send(new TriggerOpenPopup(PopUpSurvey.PageName));
        RunUntil(static () => Pages.IsTopPopup(PopUpSurvey.PageName) || IsCityIdle);
        RunSeconds(1);
    }

    /// <summary>Answers all questions of the survey, and restarts the server before it has received the answers.</summary>
    void AnswerSurveyDuringServerRestart()
    {
        var popup = World.Scenes.Find<PopUpSurvey>()!;
        popup.OpenSurvey();

        // the first question appears when the page has been turned over
        RunSeconds(0.5f);

        // in the middle of the survey, opens the settings, which must not reset the answers
        ChooseNextAnswers(buttonIndexes: [0, 1, 2]);
        OpenAndCloseSettings();
        ChooseNextAnswers(buttonIndexes: [0, 1]);

        // after the last question, the only button sends the answers and collects the reward
        Press(World.Scenes.Find<PersonalityQuizView>()!.VisibleButtons[0]);
        RestartServer();
        RunUntil(() => popup.completed);
        Send(new TriggerClosePopup());
        RunUntil(static () => !Pages.HasPopupOpen);
    }

    /// <summary>Answers the next questions of the survey.</summary>
    /// <param name="buttonIndexes">For each of these questions, the index of the button with the chosen answer.</param>
    void ChooseNextAnswers(int[] buttonIndexes)
    {
        foreach (var buttonIndex in buttonIndexes)
        {
            // the second tap must not answer the next question
            var answerButton = World.Scenes.Find<PersonalityQuizView>()!.VisibleButtons[buttonIndex];
            TapTwice(answerButton.Rect.WorldBounds.Centre);
            RunSeconds(0.5f);
        }
    }

    /// <summary>Opens the settings above the survey, and closes them again.</summary>
    void OpenAndCloseSettings()
    {
        Press("open settings");
        RunSeconds(1);
        GoBack();
        RunUntilPopupOpens(PopUpSurvey.PageName);
        RunSeconds(1);
    }

    /// <summary>The game asks for a review from level 13 on. If the player refuses, it asks again 10 levels later, but not within 30 days.</summary>
    [Fact]
    public void Game_review_popup_returns_after_a_dismissal_but_never_after_a_rating()
    {
        changesOnlyClientData = true; // the server doesn't know the levels that this test sets
        StartInCity();
        var review = GameData.Get<RuntimeGameReviewScriptable>().Data;

        // the popup opens for the first time, and the player closes it without a rating
        Player.playerStatus.level = 13;
        Assert.True(OpenReviewIfDue());
        GoBack();
        Assert.False(review.hasAlreadyReviewed);
        Assert.Equal(13, review.latestGameReviewLevel);
        Assert.False(review.gameReviewIsOpen);

        // 10 levels later, the popup must not return on the same day
        Player.playerStatus.level = 23;
        Assert.False(OpenReviewIfDue());

        // it must return if the refusal was 30 days ago; now the player gives a rating
        review.latestGameReviewDateTime = GameTimeController.GetServerCurrentTime().AddDays(-30);
        Assert.True(OpenReviewIfDue());
        GiveFourStars();
        Assert.True(review.hasAlreadyReviewed);

        // after a rating, the popup must not return even much later
        Player.playerStatus.level = 50;
        review.latestGameReviewDateTime = GameTimeController.GetServerCurrentTime().AddDays(-300);
        Assert.False(OpenReviewIfDue());
    }

    void GiveFourStars()
    {
        // opens the part of the popup with the five stars
        World.Scenes.Find<PopupGameReviewController>()!.DoRate();
        RunSeconds(0.5f);

        // the button that confirms the rating must be disabled until the player has chosen a star
        var starChoice = World.Scenes.Find<StarChoiceController>()!;
        var confirmButton = starChoice.rateButton.button!;
        Assert.False(confirmButton.IsInteractable);
        var fourthStar = starChoice.starViews[3];
        Press(fourthStar.button);
        Assert.Equal(4, starChoice.starsCountChoiced);

        // the popup closes by itself after the rating
        Press(confirmButton);
        RunUntil(static () => !Pages.HasPopupOpen);
    }

    /// <summary>Lets the game decide whether to ask the player for a review now. If so, opens the popup and returns true.</summary>
    bool OpenReviewIfDue()
    {
        // if a review is due, the game puts the popup into its queue of pages
        var isDue = false;
        EventManager.Instance.AddListenerOnce<TriggerQueuedUIPage>(_ => isDue = true);
        Send(new TriggerGameReview());

        if (isDue)
            OpenQueuedPopupAtOnce(GameReviewController.IN_GAME_REVIEW);
        RunSeconds(1.5f);
        return isDue;
    }

    /// <summary>Takes a popup out of the queue, in which it would have to wait for its turn, and opens it.</summary>
    static void OpenQueuedPopupAtOnce(string popup)
    {
        Send(new TriggerCancelQueuedUIPage(popup));
        Send(new TriggerOpenPopup(popup));
    }

    /// <summary>Counts the pixels that the interface draws again, instead of showing them.</summary>
    sealed class PixelCounter : IQuadRenderer
    {
        readonly HeadlessDevice device = new();
        public int PixelCount;

        public ITexture CreateTexture(int width, int height) => new CountingTexture(this, device.CreateTexture(width, height));

        public void Draw(in TexturedQuad quad) { }

        public void SetClip(Box2? area) { }

        sealed class CountingTexture(PixelCounter all, ITexture texture) : ITexture
        {
            public void UpdatePixels(ReadOnlySpan<byte> pixels, int rowBytes, int x, int y, int width, int height, PixelOrder order)
            {
                all.PixelCount += width * height;
                texture.UpdatePixels(pixels, rowBytes, x, y, width, height, order);
            }

            public Picture ReadPixels() => texture.ReadPixels();

            public void Dispose() => texture.Dispose();
        }
    }
}
