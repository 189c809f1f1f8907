using System.Diagnostics;
using Vantor;
using Vantor.Server;
using Vantor.Web;

namespace Bench;

static class ServerFigures
{
    const int requests = 1000;

    public static IEnumerable<Figure> All => [new("server", "the server's share of a request that changes the player (median of 1,000)", "ms", 1, AnswerRequests)];

    /// <summary>Requests that change something, one after another; the line to this machine counts with them.</summary>
    static double AnswerRequests()
    {
        var folder = Directory.CreateTempSubdirectory("bench-");
        try
        {
            return Run(folder.FullName).GetAwaiter().GetResult();
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    static async Task<double> Run(string folder)
    {
        await using var server = await GameServer.Start(new ServerOptions { DataFolder = folder, ContentFolder = Path.Combine(AppContext.BaseDirectory, "content") });
        using var connection = new ServerConnection(TimeProvider.System);
        var answer = await Send(HttpMethod.Post, "identity/sign-in", "", """{"credential":"a credential for the benchmark alone"}""");
        var token = GameJson.Read<IdentityAnswer>(answer.Text)!.token;
        var taken = new double[requests];
        for (var request = -200; request < requests; request++)
        {
            var start = Stopwatch.GetTimestamp();
            await Send(HttpMethod.Put, "player/data", token, GameJson.Write(new { playerInfo = new { username = "Ada", avatarIndex = Math.Abs(request % 2) } }));
            if (request >= 0)
                taken[request] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(taken);
        return taken[requests / 2];

        Task<Exchange> Send(HttpMethod method, string path, string token, string body) => connection.Send(method, server.Address + path,
            [new(RequestHeaders.UserToken, token), new(RequestHeaders.RequestId, Guid.NewGuid().ToString("N"))], body, TimeSpan.FromSeconds(15));
    }
}
