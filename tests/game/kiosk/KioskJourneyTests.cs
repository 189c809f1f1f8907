using Tests.Game.City;

namespace Tests.Game.Kiosk;

/// <summary>Tests the kiosk in the city, with its newspapers, surveys and the guest book.</summary>
public sealed class KioskJourneyTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    static string GetPlainText(string table, string key) => StringTables.Get(table, key).Replace("\u00ad", "");

    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    public void Four_newspapers_are_available_each_day_and_name_the_correct_season(string language)
    {
        StartInCity();
        StringTables.Language = language;
        var news = GameData.Get<SettingsNewsConfigScriptable>().Data;
        var seasons = Vantor.CurrentSeason.AllSeasonsSettings;
        var shownArticles = new HashSet<string>();
        for (var day = new DateTime(2031, 1, 1, 12, 0, 0, DateTimeKind.Utc); day.Year == 2031; day = day.AddDays(1))
        {
            var papers = news.GetActiveNews(6, day);
            Assert.Equal(4, papers.Select(static paper => paper.id).Distinct().Count());
            Assert.Empty(news.GetActiveNews(5, day));
            if (!shownArticles.Add(papers[0].id) || papers[0].dateTime.Date != day.Date)
                continue;
            var season = seasons.GetCurrentSeason(day)!;
            var text = HelperCore.FindLanguageEntry(papers[0].localization, language).description;
            Assert.Contains(GetPlainText(TextTables.SeasonPass, season.seasonNameLocalizationId), text);
            if (papers[0].id.Contains("_begins"))
            {
                Assert.All(season.relicItems, relic => Assert.Contains(GetPlainText(TextTables.Items, relic.itemConfigId), text));
                Assert.Contains(GetPlainText(DecorationTexts.TableName, season.skinId), text);
            }
            else
                Assert.Contains(GetPlainText(TextTables.SeasonPass, seasons.GetCurrentSeason(season.endDate)!.seasonNameLocalizationId), text);
        }

        Assert.Equal(13, shownArticles.Count);
    }

    [Fact]
    public void New_newspaper_opens_automatically_only_once()
    {
        AdvanceClockTo("2031-02-10 12:00");
        StartInCity();

        // restarts the game for a new player, who must not see the newspapers of the past weeks
        Assert.False(OpensNewspaperAtStart());
        AdvanceClockTo("2031-02-14 12:00");
        Assert.True(OpensNewspaperAtStart());
        Assert.False(OpensNewspaperAtStart());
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
    bool OpensNewspaperAtStart()
    {
        World.GetSingleton<PopupNews.NewspaperPopupState>().alreadyQueuedOpening = false;
        hasNewspaperOpened = false;
        World.PostToMainThread(HelperCore.ResetGame);
        WaitForCityAndClosePopups();
        return hasNewspaperOpened;
    }

    [Fact]
    public void Survey_reward_is_paid_once_despite_a_server_restart()
    {
        StartInCity();
        var gems = Player.playerWallet.Gems;
        for (var round = 0; round < 2; round++)
        {
            Send(new TriggerOpenPopup(PopUpSurvey.PageName));
            RunUntil(static () => Pages.IsTopPopup(PopUpSurvey.PageName) || IsCityIdle);
            RunSeconds(1);
            if (PopUpSurvey.FindAvailableSurvey() is null)
                break;
            var popup = World.Scenes.Find<PopUpSurvey>()!;
            popup.OpenSurvey();
            RunSteps(5);
            for (var question = 0; question < 5; question++)
            {
                // the second tap of a double tap must not answer the next question
                TapTwice(World.Scenes.Find<PersonalityQuizView>()!.VisibleButtons[question % 3].Rect.WorldBounds.Centre);
                RunSeconds(0.5f);
                if (question != 2)
                    continue;

                // opens and closes the settings, which must not reset the answers
                Press(World.Scenes.FindObject("open settings")!.Get<Button>()!);
                RunSeconds(1);
                GoBack();
                RunUntilPopupOpens(PopUpSurvey.PageName);
                RunSeconds(1);
            }

            Press(World.Scenes.Find<PersonalityQuizView>()!.VisibleButtons[0]);
            RestartServer();
            RunUntil(() => popup.completed);
            Send(new TriggerClosePopup());
            RunUntil(static () => !Pages.HasPopupOpen);
        }

        RunUntil(() => Player.playerWallet.Gems == gems + 10);
        Assert.Equal(gems + 10, ServerPlayer.playerWallet.Gems);
        Assert.Equal("quiz_bidder", Player.playerSurveys.collectedSurveys.Single());
        Assert.Null(PopUpSurvey.FindAvailableSurvey());
    }

    [Fact]
    public void Game_review_popup_returns_after_a_dismissal_but_never_after_a_rating()
    {
        changesOnlyClientData = true;
        StartInCity();
        var review = GameData.Get<RuntimeGameReviewScriptable>().Data;
        Player.playerStatus.level = 13;
        Assert.True(OpensReviewPage());
        GoBack();
        Assert.False(review.hasAlreadyReviewed);
        Assert.Equal(13, review.latestGameReviewLevel);
        Assert.False(review.gameReviewIsOpen);
        Player.playerStatus.level = 23;
        Assert.False(OpensReviewPage());
        review.latestGameReviewDateTime = GameTimeController.GetServerCurrentTime().AddDays(-30);
        Assert.True(OpensReviewPage());
        World.Scenes.Find<PopupGameReviewController>()!.DoRate();
        RunSeconds(0.5f);
        var stars = World.Scenes.Find<StarChoiceController>()!;
        Assert.False(stars.rateButton.button!.IsInteractable);
        Press(stars.starViews[3].button);
        Assert.Equal(4, stars.starsCountChoiced);
        Press(stars.rateButton.button);
        RunUntil(static () => !Pages.HasPopupOpen);
        Assert.True(review.hasAlreadyReviewed);
        (Player.playerStatus.level, review.latestGameReviewDateTime) = (50, GameTimeController.GetServerCurrentTime().AddDays(-300));
        Assert.False(OpensReviewPage());
    }

    bool OpensReviewPage()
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
