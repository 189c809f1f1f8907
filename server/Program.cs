using System.Data.Common;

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
                  --ends-with-input  ends when its standard input closes
                """);
            return 2;
    }

try
{
    await using var server = await GameServer.Start(options);
    Console.WriteLine(server.Address);
    if (endsWithInput)
        while (Console.In.ReadLine() is not null) ;
    else
        await Task.Delay(Timeout.Infinite);
    return 0;
}
catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or DbException or InvalidOperationException)
{
    // whoever waits for the address reads this in its place
    Console.WriteLine(options.Explain(failure.Message));
    return 1;
}
