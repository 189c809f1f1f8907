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

        // two newspapers for each of the six seasons, and one of the previous year, which is still the newest on January 1
        const int ExpectedPaperCount = 2 * 6 + 1;
        Assert.Equal(ExpectedPaperCount, newestPaperIds.Count);
    }

    /// <summary>Checks that a newspaper names the season of its day. At the beginning of a season it also names the season's relics and skin, and at the
    /// end the next season.</summary>
    static void AssertNamesSeason(NewsData paper, DateTime day, string language)
    {
        var seasons = Vantor.CurrentSeason.AllSeasonsSettings;
        var season = seasons.GetCurrentSeason(day)!;
        var text = HelperCore.FindLanguageEntry(paper.localization, language).description;
        Assert.Contains(GetPlainText(TextTables.SeasonPass, season.seasonNameLocalizationId), text);
        if (paper.id.Contains("_begins"))
        {
            Assert.All(season.relicItems, relic => Assert.Contains(GetPlainText(TextTables.Items, relic.itemConfigId), text));
            Assert.Contains(GetPlainText(DecorationTexts.TableName, season.skinId), text);
        }
        else
        {
            var nextSeason = seasons.GetCurrentSeason(season.endDate)!;
            Assert.Contains(GetPlainText(TextTables.SeasonPass, nextSeason.seasonNameLocalizationId), text);
        }
    }

    [Fact]
    public void New_newspaper_opens_automatically_only_once()
    {
        // a new player must not see the newspapers of the past weeks
        AdvanceClockTo("2031-02-10 12:00");
        StartInCity();
        Assert.False(RestartOpensNewspaper());

        // a new newspaper opens at the first start after it has appeared, but not at the second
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
        StartInCity();
        Send(new TriggerOpenPopup(PopupNews.PageName));
        RunUntil(static () => World.Current.Scenes.Find<PopupNews>() is { entries.Count: > 0 });

        // the first frame must draw everything, so it doesn't count
        var device = new PixelCounter();
        StepWorld(2);
        World.Ui.Renderer.Draw(device);
        device.PixelCount = 0;

        for (var frame = 0; frame < 40; frame++)
        {
            StepWorld(1);
            World.Ui.Renderer.Draw(device);
        }

        // during the animation, the interface may have redrawn less than one full screen of pixels
        Assert.InRange(device.PixelCount, 0, 1280 * 720);
    }

    bool hasNewspaperOpened;

    protected override void OnStepWhileWaiting() =>
        hasNewspaperOpened |= World.Scenes.Find<PopupNews>() is not null && Pages.IsTopPopup(PopupNews.PageName);

    /// <summary>Restarts the game, and returns whether the newspaper opens by itself.</summary>
    bool RestartOpensNewspaper()
    {
        // after a real restart, the game wouldn't remember that it has already opened the newspaper
        World.GetSingleton<PopupNews.NewspaperPopupState>().alreadyQueuedOpening = false;

        // OnStepWhileWaiting sets this again when the newspaper opens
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

    /// <summary>Answers all questions of the survey. The server restarts before it has received the answers.</summary>
    void AnswerSurveyDuringServerRestart()
    {
        var popup = World.Scenes.Find<PopUpSurvey>()!;
        popup.OpenSurvey();
        RunSteps(5);
        for (var question = 0; question < 5; question++)
        {
            // chooses the first, second and third answer in turn; the second tap of a double tap must not answer the next question
            var answerButton = World.Scenes.Find<PersonalityQuizView>()!.VisibleButtons[question % 3];
            TapTwice(answerButton.Rect.WorldBounds.Centre);
            RunSeconds(0.5f);
            if (question == 2)
                OpenAndCloseSettings();
        }

        // after the last question, this button collects the reward; the server restarts before it has received the answers
        Press(World.Scenes.Find<PersonalityQuizView>()!.VisibleButtons[0]);
        RestartServer();
        RunUntil(() => popup.completed);
        Send(new TriggerClosePopup());
        RunUntil(static () => !Pages.HasPopupOpen);
    }

    /// <summary>Opens and closes the settings during the survey, which must not reset the answers.</summary>
    void OpenAndCloseSettings()
    {
        Press("open settings");
        RunSeconds(1);
        GoBack();
        RunUntilPopupOpens(PopUpSurvey.PageName);
        RunSeconds(1);
    }

    [Fact]
    public void Game_review_popup_returns_after_a_dismissal_but_never_after_a_rating()
    {
        changesOnlyClientData = true; // the server doesn't know the levels that this test sets
        StartInCity();
        var review = GameData.Get<RuntimeGameReviewScriptable>().Data;

        // the player closes the popup without a rating
        Player.playerStatus.level = 13;
        Assert.True(RequestOpensReview());
        GoBack();
        Assert.False(review.hasAlreadyReviewed);
        Assert.Equal(13, review.latestGameReviewLevel);
        Assert.False(review.gameReviewIsOpen);

        // it returns after some levels, but only if enough days have passed as well
        Player.playerStatus.level = 23;
        Assert.False(RequestOpensReview());
        review.latestGameReviewDateTime = GameTimeController.GetServerCurrentTime().AddDays(-30);
        Assert.True(RequestOpensReview());
        GiveFourStars();
        Assert.True(review.hasAlreadyReviewed);

        // after a rating, it doesn't return even much later
        Player.playerStatus.level = 50;
        review.latestGameReviewDateTime = GameTimeController.GetServerCurrentTime().AddDays(-300);
        Assert.False(RequestOpensReview());
    }

    void GiveFourStars()
    {
        World.Scenes.Find<PopupGameReviewController>()!.DoRate();
        RunSeconds(0.5f);
        var stars = World.Scenes.Find<StarChoiceController>()!;
        Assert.False(stars.rateButton.button!.IsInteractable);
        Press(stars.starViews[3].button);
        Assert.Equal(4, stars.starsCountChoiced);
        Press(stars.rateButton.button);
        RunUntil(static () => !Pages.HasPopupOpen);
    }

    /// <summary>Asks the game to show the popup for a review. If the game queues it, opens it at once.</summary>
    bool RequestOpensReview()
    {
        // checks only whether the page was requested, because other pages may come first
        var isQueued = false;
        EventManager.Instance.AddListenerOnce<TriggerQueuedUIPage>(_ => isQueued = true);
        Send(new TriggerGameReview());
        Send(new TriggerCancelQueuedUIPage(GameReviewController.IN_GAME_REVIEW));
        if (isQueued)
            Send(new TriggerOpenPopup(GameReviewController.IN_GAME_REVIEW));
        RunSeconds(1.5f);
        return isQueued;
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
