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
    public bool HasTutorials { get; init; } = true;
    public string? Error { get; init; }

    public static CommandLineOptions Parse(string[] arguments)
    {
        var options = new CommandLineOptions();
        for (var index = 0; index < arguments.Length; index += 2)
        {
            if (arguments[index] is "--help" or "-h")
                return options with { Error = "" };
            if (index + 1 == arguments.Length)
                return options with { Error = $"{arguments[index]} needs a value" };

            var value = arguments[index + 1];
            switch (arguments[index])
            {
                case "--page":
                    options = options with { StartPageName = value };
                    break;
                case "--player" when Enum.TryParse<SamplePlayerProgress>(value, ignoreCase: true, out var progress):
                    options = options with { SamplePlayerProgress = progress };
                    break;
                case "--data":
                    options = options with { DataFolder = Path.GetFullPath(value) };
                    break;
                case "--days" when double.TryParse(value, CultureInfo.InvariantCulture, out var days) && days is > 0 and < 36525:
                    options = options with { DaysToAdvanceClock = days };
                    break;
                case "--until" when OffsetClock.ParseNextOccurrence(value, default) is not null:
                    options = options with { AdvanceClockUntil = value };
                    break;
                case "--language" when StringTables.Languages.Contains(value):
                    options = options with { Language = value };
                    break;
                case "--picture":
                    options = options with { PictureFile = value };
                    break;
                case "--after" when float.TryParse(value, CultureInfo.InvariantCulture, out var seconds):
                    options = options with { SecondsBeforePicture = seconds };
                    break;
                case "--size" when value.Split('x') is [var width, var height]
                    && int.TryParse(width, out var x) && int.TryParse(height, out var y) && x > 0 && y > 0:
                    options = options with { WindowWidth = x, WindowHeight = y, HasWindowSize = true };
                    break;
                case "--quality" when Enum.TryParse<Engine.RenderQuality>(value, ignoreCase: true, out var quality):
                    options = options with { Quality = quality };
                    break;
                case "--card" when Enum.TryParse<TestPaymentSettings.TestPaymentResult>(value, ignoreCase: true, out var end):
                    options = options with { PaymentResult = end };
                    break;
                case "--guide" when value is "yes" or "no":
                    options = options with { HasTutorials = value == "yes" };
                    break;
                case "--auction":
                    options = options with { TestAuction = options.TestAuction with { AuctionId = value } };
                    break;
                case "--place" when Array.Exists(AuctionPlaces.All, place => place.Id == value):
                    options = options with { TestAuction = options.TestAuction with { AuctionSceneId = value } };
                    break;
                case "--lock" when int.TryParse(value, out var animation) && animation is >= 0 and < PadlockAnimations.AnimationCount:
                    options = options with { TestAuction = options.TestAuction with { OpeningAnimationIndex = animation } };
                    break;
                case "--walk" when value is "yes" or "no":
                    options = options with { TestAuction = options.TestAuction with { IsBiddingDisabled = value == "yes" } };
                    break;
                default:
                    return options with { Error = $"Unknown option or value: {arguments[index]} {value}" };
            }
        }

        // if a picture is requested without a page name, the picture shows the player's city
        if (options is { PictureFile.Length: > 0, StartPageName.Length: 0, TestAuction.AuctionId.Length: 0 })
            options = options with { StartPageName = CityPages.Main };
        return options is { SamplePlayerProgress: null, DataFolder: null, StartPageName.Length: 0 } and ({ DaysToAdvanceClock: > 0 } or
        {
            AdvanceClockUntil.Length: > 0
        })
            ? options with { Error = "--days and --until can't change the time of your own city. Add --page, --player or --data." }
            : options;
    }
}
