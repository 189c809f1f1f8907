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
        case "--port" when words.TryDequeue(out var text) && ushort.TryParse(text, out var port):
            options = options with { Port = port };
            break;
        case "--player" when words.TryDequeue(out var name) && Enum.TryParse<SamplePlayerProgress>(name, ignoreCase: true, out var progress):
            options = options with { NewPlayerProgress = progress };
            break;
        case "--ahead" when words.TryDequeue(out var text) && TimeSpan.TryParse(text, CultureInfo.InvariantCulture, out var ahead):
            // moves the server's clock forward by the given time, and treats new players as if they had already played for the same time
            options = options with { Clock = new OffsetClock(ahead), NewPlayerAge = ahead };
            break;
        case "--guide" when words.TryDequeue(out var guide):
            options = options with { NewPlayersGetTutorial = guide == "yes" };
            break;
        case "--replace-damaged":
            options = options with { ReplacesDamagedDatabase = true };
            break;
        case "--ends-with-input":
            endsWithInput = true;
            break;
        default:
            Console.Error.WriteLine("""
                The game server. It prints its address, and runs until it is stopped.
                  --data FOLDER             stores the players' data in this folder
                  --content FOLDER          reads the game's data from this folder
                  --port NUMBER             uses this port instead of a free one
                  --player new|middle|full  creates new players with this progress
                  --ahead 3.12:30:00        sets the server's clock 3 days, 12 hours and 30 minutes ahead
                  --guide yes               lets new players start with the tutorial
                  --replace-damaged         starts without players if their data and its backup are damaged
                  --ends-with-input         stops when its standard input is closed
                """);
            return 2;
    }

var end = new TaskCompletionSource();
// Ctrl+C and a closed terminal stop a server that was started by hand. A server that the client has started ignores both signals, so that the client can still
// save its data. It stops when its standard input closes.
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var terminalClosed = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
try
{
    await using var server = await GameServer.Start(options);
    SavedServerProcess.SaveCurrentProcess(options.DataFolder);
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
    // sends the error to the client, which waits for the server's address on standard output. Letters beyond ASCII are escaped, because on Windows the two
    // programs may use different encodings.
    var fault = DatabaseErrors.ConvertToStorageException(failure, options.DataFolder);
    Console.WriteLine(JsonSerializer.Serialize(new ServerError
    {
        code = (int)fault.Error,
        detail = fault.Error == StorageError.Unknown ? failure.Message : fault.Path,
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

// ends the process after 5 seconds, even if requests are still running, so that the next server can use the data folder
static void EndForCertain() => new Thread(static () =>
{
    Thread.Sleep(TimeSpan.FromSeconds(5));
    Environment.Exit(3);
})
{ IsBackground = true }.Start();
