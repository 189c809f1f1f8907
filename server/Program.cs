using System.Data.Common;
using System.Runtime.InteropServices;
using System.Text.Encodings.Web;

var words = new Queue<string>(args);
var options = new ServerOptions
{
    DataFolder = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "vantor-server"),
    ContentFolder = Path.Combine(AppContext.BaseDirectory, "content"),
    StaffKey = Environment.GetEnvironmentVariable("STAFF_KEY") ?? "",
};
var endsWithInput = false;
while (words.TryDequeue(out var word))
    switch (word)
    {
        case "--data" when words.TryDequeue(out var folder):
            options = options with { DataFolder = folder };
            break;
        case "--content" when words.TryDequeue(out var folder):
            options = options with { ContentFolder = folder };
            break;
        case "--port" when words.TryDequeue(out var port):
            options = options with { Port = int.Parse(port) };
            break;
        case "--player" when words.TryDequeue(out var name) && Enum.TryParse<SampleProgress>(name, ignoreCase: true, out var progress):
            options = options with { NewPlayersAre = progress };
            break;
        case "--ahead" when words.TryDequeue(out var text) && TimeSpan.TryParse(text, CultureInfo.InvariantCulture, out var ahead):
            // who comes for the first time has begun before that time passed
            options = options with { Clock = new MovedClock(ahead), NewPlayersBeganAgo = ahead };
            break;
        case "--guide" when words.TryDequeue(out var guide):
            options = options with { NewPlayersAreTaught = guide == "yes" };
            break;
        case "--ends-with-input":
            endsWithInput = true;
            break;
        default:
            Console.Error.WriteLine("""
                The game server. It prints the address at which it answers, and runs until it is stopped.
                  --data FOLDER      where the players are kept
                  --content FOLDER   the data that the game is shipped with
                  --port NUMBER      a port of this machine instead of a free one
                  --player new|middle|full  how far those have come who sign in for the first time
                  --ahead 3.12:30:00 lives 3 days, 12 hours and 30 minutes ahead of the machine's clock
                  --guide yes        teaches those who sign in for the first time
                  --ends-with-input  ends when its standard input closes
                """);
            return 2;
    }

var end = new TaskCompletionSource();
// what ends a terminal reaches the game and its server alike: the game saves first, and the server goes with it
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var terminalClosed = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
try
{
    await using var server = await GameServer.Start(options);
    RunningServer.LeaveIdIn(options.DataFolder);
    Console.WriteLine(server.Address);
    if (endsWithInput)
        _ = Task.Run(WaitForInput);
    await end.Task;
    EndForCertain();
    return 0;
}
catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or DbException or InvalidOperationException)
{
    Console.Error.WriteLine(failure);
    // whoever waits for the address reads this in its place; an umlaut stands there as its number, since on Windows the two may differ on letters
    var fault = StoreFaults.Of(failure, options.DataFolder);
    Console.WriteLine(JsonSerializer.Serialize(new ServerProblem
    {
        code = (int)fault.Trouble,
        detail = fault.Trouble == StorageTrouble.Unknown ? failure.Message : fault.Path,
    }, new JsonSerializerOptions(GameJson.Options) { Encoder = JavaScriptEncoder.Default }));
    return 1;
}

void End(PosixSignalContext signal)
{
    signal.Cancel = true;
    if (!endsWithInput || signal.Signal == PosixSignal.SIGTERM)
        end.TrySetResult();
}

void WaitForInput()
{
    while (Console.In.ReadLine() is not null) ;
    end.TrySetResult();
}

// whatever still runs must not keep the folder from the next server
static void EndForCertain() => new Thread(static () =>
{
    Thread.Sleep(TimeSpan.FromSeconds(5));
    Environment.Exit(3);
})
{ IsBackground = true }.Start();
