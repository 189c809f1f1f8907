namespace Vantor.App;

/// <summary>The options of the command line.</summary>
public sealed record CommandLineOptions
{
    /// <summary>The help text. It names the script ./play if that exists, otherwise the program itself.</summary>
    public static string HelpText => $"{(File.Exists("play") ? "./play" : Path.GetFileNameWithoutExtension(Environment.ProcessPath)),-30}opens the game" + $"""

          --page NAME                 opens a single page with a prepared player; "kit" shows all interface parts, an unknown name lists the pages
          --player new|middle|full    plays with a prepared player instead of your own; repeat it at each start
          --data FOLDER               stores the player's data in this folder
          --days 3                    moves the player's clock 3 days ahead, permanently; needs --page, --player or --data
          --until "Sun 17:59"         moves it to the next Sunday at 17:59 (UTC), or to a date such as "2040-02-29 23:59"
          --picture FILE              saves a PNG picture of the window and exits; without --page, it shows the city
          --after SECONDS             waits this long before taking the picture
          --size 1280x720             sets the size of the window
          --language {string.Join('|', StringTables.Languages),-17}sets the language of the page that --page opens
          --quality low|middle|high   sets the quality of the graphics

          --card declined|late|twice  declines the next payment, or delivers its product late or twice

          --guide no                  lets new players start without the tutorial
          --auction ID                enters this auction when the city has loaded; an unknown ID lists all auctions
          --place NAME                holds that auction at this place, for example auction_barn
          --lock 0-4                  opens its locks with a key (0), pliers (1), a grinder (2), a chainsaw (3) or a torch (4)
          --walk yes                  only shows its storage units, without bidding
        """;

    public string StartPageName { get; init; } = "";
    public SamplePlayerProgress? SamplePlayerProgress { get; init; }
    public string? DataFolder { get; init; }
    public double DaysToAdvanceClock { get; init; }
    public string AdvanceClockUntil { get; init; } = "";
    public string PictureFile { get; init; } = "";
    public float SecondsBeforePicture { get; init; } = 0.5f;
    public int WindowWidth { get; init; } = 1280;
    public int WindowHeight { get; init; } = 720;

    /// <summary>True if a window size was given on the command line.</summary>
    public bool HasWindowSize { get; init; }
    public string Language { get; init; } = "";
    public Engine.RenderQuality? Quality { get; init; }
    public TestPaymentSettings.TestPaymentResult PaymentResult { get; init; }
    public TestAuctionLauncher TestAuction { get; init; } = new();
    public bool NewPlayersGetTutorial { get; init; } = true;

    /// <summary>The reason why the game can't start with these options; empty if only the help text was requested; null if the game can start.</summary>
    public string? Error { get; init; }

    public static CommandLineOptions Parse(string[] arguments)
    {
        var options = new CommandLineOptions();
        for (var index = 0; index < arguments.Length; index += 2)
        {
            var name = arguments[index];
            if (name is "--help" or "-h")
                return options with { Error = "" };
            if (index + 1 == arguments.Length)
                return options with { Error = $"{name} needs a value" };

            var value = arguments[index + 1];
            if (options.WithOption(name, value) is not { } changedOptions)
                return options with { Error = $"Unknown option or value: {name} {value}" };

            options = changedOptions;
        }

        return options.WithPageForPicture().WithErrorIfOwnClockChanges();
    }

    /// <summary>Adds the player's city as the page for a picture, if no other option says what the picture shows.</summary>
    CommandLineOptions WithPageForPicture()
    {
        var savesPicture = PictureFile.Length > 0;
        var opensPageOrAuction = StartPageName.Length > 0 || TestAuction.AuctionId.Length > 0;
        return savesPicture && !opensPageOrAuction ? this with { StartPageName = CityPages.Main } : this;
    }

    /// <summary>Adds an error if the options would change the clock of the player's own city.</summary>
    CommandLineOptions WithErrorIfOwnClockChanges()
    {
        var changesClock = DaysToAdvanceClock > 0 || AdvanceClockUntil.Length > 0;
        var opensOwnCity = SamplePlayerProgress is null && DataFolder is null && StartPageName.Length == 0;
        if (!changesClock || !opensOwnCity)
            return this;
        return this with { Error = "--days and --until can't change the time of your own city. Add --page, --player or --data." };
    }

    /// <summary>Returns these options with another one added, or null if its name or value is unknown.</summary>
    CommandLineOptions? WithOption(string name, string value) => name switch
    {
        "--page" => this with { StartPageName = value },
        "--player" when Enum.TryParse<SamplePlayerProgress>(value, ignoreCase: true, out var progress) => this with { SamplePlayerProgress = progress },
        "--data" => this with { DataFolder = Path.GetFullPath(value) },
        "--days" when double.TryParse(value, CultureInfo.InvariantCulture, out var days) && days is > 0 and < 36525 => this with { DaysToAdvanceClock = days },
        "--until" when OffsetClock.ParseNextOccurrence(value, default) is not null => this with { AdvanceClockUntil = value },
        "--language" when StringTables.Languages.Contains(value) => this with { Language = value },
        "--picture" => this with { PictureFile = value },
        "--after" when float.TryParse(value, CultureInfo.InvariantCulture, out var seconds) => this with { SecondsBeforePicture = seconds },
        "--size" when TryParseSize(value, out var width, out var height) => this with { WindowWidth = width, WindowHeight = height, HasWindowSize = true },
        "--quality" when Enum.TryParse<Engine.RenderQuality>(value, ignoreCase: true, out var quality) => this with { Quality = quality },
        "--card" when Enum.TryParse<TestPaymentSettings.TestPaymentResult>(value, ignoreCase: true, out var result) => this with { PaymentResult = result },
        "--guide" when value is "yes" or "no" => this with { NewPlayersGetTutorial = value == "yes" },
        "--auction" => this with { TestAuction = TestAuction with { AuctionId = value } },
        "--place" when Array.Exists(AuctionPlaces.All, place => place.Id == value) => this with { TestAuction = TestAuction with { AuctionPlaceId = value } },
        "--lock" when int.TryParse(value, out var animation) && animation is >= 0 and < PadlockAnimations.AnimationCount =>
            this with { TestAuction = TestAuction with { OpeningAnimationIndex = animation } },
        "--walk" when value is "yes" or "no" => this with { TestAuction = TestAuction with { IsBiddingDisabled = value == "yes" } },
        _ => null,
    };

    /// <summary>Reads a window size such as 1280x720.</summary>
    static bool TryParseSize(string text, out int width, out int height)
    {
        width = height = 0;
        return text.Split('x') is [var widthText, var heightText]
            && int.TryParse(widthText, out width) && int.TryParse(heightText, out height) && width > 0 && height > 0;
    }
}
