using System.Data.Common;
using System.Runtime.InteropServices;
using System.Text.Encodings.Web;

var options = new ServerOptions
{
    DataFolder = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "vantor-server"),
    ContentFolder = Path.Combine(AppContext.BaseDirectory, "content"),
    StaffKey = Environment.GetEnvironmentVariable("STAFF_KEY") ?? "",
};
var endsWithInput = false;

var words = new Queue<string>(args);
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

var stopRequest = new TaskCompletionSource();
// Ctrl+C and a closed terminal stop a server that was started by hand. A server that the client has started ignores both signals, so that the client can still
// save its data. It stops when its standard input closes.
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, HandleSignal);
using var terminalClosed = PosixSignalRegistration.Create(PosixSignal.SIGHUP, HandleSignal);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, HandleSignal);
try
{
    await using var server = await GameServer.Start(options);
    SavedServerProcess.SaveCurrentProcess(options.DataFolder);
    // the client reads the address from standard output
    Console.WriteLine(server.Address);
    if (endsWithInput)
        _ = Task.Run(StopWhenInputCloses);

    await stopRequest.Task;
    EndProcessAfterTimeout();
    return 0;
}
catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or DbException or InvalidOperationException)
{
    Console.Error.WriteLine(failure);
    SendErrorToClient(failure);
    return 1;
}

void HandleSignal(PosixSignalContext context)
{
    // keeps the system from ending the process at once
    context.Cancel = true;

    var wasStartedByHand = !endsWithInput;
    if (wasStartedByHand || context.Signal == PosixSignal.SIGTERM)
        stopRequest.TrySetResult();
}

void StopWhenInputCloses()
{
    // the text of the input has no meaning
    while (Console.In.ReadLine() is not null) { }

    stopRequest.TrySetResult();
}

// Writes the error to standard output, where the client waits for the server's address.
void SendErrorToClient(Exception failure)
{
    var storageError = DatabaseErrors.ConvertToStorageException(failure, options.DataFolder);
    var message = new ServerError
    {
        code = (int)storageError.Error,
        detail = storageError.Error == StorageError.Unknown ? failure.Message : storageError.Path,
    };

    // escapes letters beyond ASCII, because on Windows the two programs may use different encodings
    var asciiOptions = new JsonSerializerOptions(GameJson.Options) { Encoder = JavaScriptEncoder.Default };
    Console.WriteLine(JsonSerializer.Serialize(message, asciiOptions));
}

// Ends the process after 5 seconds, even if requests are still running, so that the next server can use the data folder.
static void EndProcessAfterTimeout()
{
    var timeout = new Thread(static () =>
    {
        Thread.Sleep(TimeSpan.FromSeconds(5));
        Environment.Exit(3);
    });

    // a background thread doesn't keep the process alive if the server stops earlier
    timeout.IsBackground = true;
    timeout.Start();
}
