using Lexora.Bench;

// Without arguments, measures performance and prints each result next to its target.
//
// Bench adverts | calendar | idle | module | page | popup | published | start
//   Runs one of these benchmarks.
// Bench hour
//   Measures how much memory an hour of play adds.
// Bench look DIR
//   Saves pictures of all screens, popups and widgets.
// Bench screens | popups | events | gifts | games DIR
//   Saves only some of these pictures. "popups" can be followed by a part of the popups' class names.
// Bench levels DIR LANGUAGE WIDTHxHEIGHT LEVEL…
//   Saves pictures of levels while they are played.
// Bench docs
//   Saves the pictures of the documentation.
switch (args)
{
    case []:
        StartBench.Run();
        PublishedBench.Run();
        DrawingBench.Run();
        ListBench.Run();
        CoinBench.Run();
        TweenBench.Run();
        PlayBench.Run();
        PopupBench.Run();
        IdleBench.Run();
        EventBench.Run();
        AdBench.Run();
        ModuleBench.Run();
        SwapBench.Run();
        PageBench.Run();
        LevelBench.Run();
        break;

    case ["adverts"]:
        AdBench.Run();
        break;

    case ["calendar"]:
        EventBench.Run();
        break;

    case ["idle"]:
        IdleBench.Run();
        break;

    case ["page"]:
        PageBench.Run();
        break;

    case ["popup"]:
        PopupBench.Run();
        break;

    case ["published"]:
        PublishedBench.Run();
        break;

    case [ModuleBench.Argument]:
        ModuleBench.Run();
        break;

    case [ModuleBench.Argument, var profileFolder, var name]:
        ModuleBench.Play(profileFolder, name);
        break;

    case [StartBench.Argument]:
        StartBench.Run();
        break;

    case [StartBench.Argument, var dataFolder, .. var mode]:
        StartBench.Play(dataFolder, isRecording: mode is [StartBench.Recording]);
        break;

    case ["hour"]:
        SoakBench.Run();
        break;

    case ["hour", var backend]:
        SoakBench.Play(Enum.Parse<RenderBackend>(backend));
        break;

    case ["look", var folder]:
        LookPictures.Save(folder);
        PopupPictures.Save(folder);
        ScreenPictures.Save(folder);
        EventPictures.Save(folder);
        break;

    case ["screens", var folder]:
        ScreenPictures.Save(folder);
        break;

    case ["popups", var folder, .. var popup]:
        PopupPictures.Save(folder, string.Concat(popup));
        break;

    case ["events", var folder]:
        EventPictures.Save(folder);
        break;

    case ["gifts", var folder]:
        ScreenPictures.SaveGifts(folder);
        break;

    case ["games", var folder]:
        MiniGamePictures.Save(folder);
        break;

    case ["levels", var folder, var language, var size, .. var levels]:
        var window = size.Split('x').Select(int.Parse).ToArray();
        LevelPictures.Save(folder, language, (window[0], window[1]), levels.Select(int.Parse));
        break;

    case ["docs"]:
        DocumentationPictures.Save();
        break;

    default:
        Console.Error.WriteLine($"Unknown arguments: {string.Join(' ', args)}");
        return 1;
}

return 0;
