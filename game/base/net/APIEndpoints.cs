/// <summary>The current server environment and the addresses of its services.</summary>
public static class APIEndpoints
{
    public const string DEV = "dev";
    public const string STAG = "stag";
    public const string PROD = "prod";

    sealed class Selection
    {
        public string Environment = PROD;
        public ServerAddresses Addresses = new();
    }

    static Selection Now => World.Current.GetSingleton<Selection>();

    public static string DEV_API => Now.Addresses.dev;
    public static string STAG_API => Now.Addresses.stag;
    public static string PROD_API => Now.Addresses.prod;

    /// <summary>The current environment. It is production until another one is selected.</summary>
    public static string kindraEnv => Now.Environment;

    /// <summary>The address of the game server, with a slash at the end.</summary>
    public static string kindraAPI => kindraEnv switch
    {
        DEV => DEV_API,
        STAG => STAG_API,
        _ => PROD_API,
    };

    /// <summary>The address of the account service, with a slash at the end.</summary>
    public static string AccountAddress => Now.Addresses.account;

    /// <summary>The address of the service that verifies receipts, with a slash at the end.</summary>
    public static string VerifierAddress => Now.Addresses.verifier;

    /// <summary>Selects one of the three environments. Other names are ignored.</summary>
    public static void Select(string environment)
    {
        if (environment is DEV or STAG or PROD)
            Now.Environment = environment;
    }

    public static void Use(ServerAddresses addresses) => Now.Addresses = addresses;
}
