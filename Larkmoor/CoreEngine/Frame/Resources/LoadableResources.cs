/*
 * Gathers the paths by which the game finds its templates, data and scenes, together with the
 * calls that load them. Nearly all are constants; only the two absolute folders are worked out at
 * run time, because they depend on App.DataFolder. A path, or a folder with a name added to it,
 * goes through Load or LoadEffect to Assets.Load. The two differ when nothing is found: Load just
 * returns null, while LoadEffect also writes a warning.
 */
namespace Larkmoor.Frame;

/// <summary>Where the game's resources lie in the content. What ends in "/" is a folder.</summary>
public static class LoadableResources
{
    // Roots of the interface.
    public const string GUI_WndBackground = CoreEngineLoadableResources.GUI_WndBackground;
    /// <summary>
    /// The compiler copies a constant's value into the code that uses it, so after a change in
    /// CoreEngineLoadableResources other assemblies that use these names must be built again.
    /// </summary>
    public const string GUI_UIRoot = CoreEngineLoadableResources.GUI_UIRoot;
    public const string GUI_EffectsLayer = CoreEngineLoadableResources.GUI_EffectsLayer;

    // Design data.
    public const string CGS_RootFolder = "GameContent/", CGS_RootFolderRel = "Assets/" + CGS_RootFolder, CGS_SWDFolderName = "SWD";
    /// <summary>
    /// Comes out as "Assets/GameContent//CGS/SWD", as the root brings its own closing slash; file
    /// systems take two in a row as one, but a comparison of paths as text does not.
    /// </summary>
    public const string CGS_SWDFolderRel = CGS_RootFolderRel + "/CGS/" + CGS_SWDFolderName;
    /// <summary>
    /// A property, as App.DataFolder is no constant. With a data folder "/game/Data" it gives
    /// "/game/Data/GameContent/", closing slash included.
    /// </summary>
    public static string CGS_RootFolderAbs => $"{App.DataFolder}/{CGS_RootFolder}";
    /// <summary>
    /// Its last two parts, CGS/SWD, are also the value of
    /// CoreEngineLoadableResources.CGS_StaticDataFolder, which is written out there; a renamed
    /// folder has to be changed in both.
    /// </summary>
    public static string CGS_SWDFolderAbs => $"{CGS_RootFolderAbs}/CGS/{CGS_SWDFolderName}";
    /// <summary>
    /// From here on the paths start inside the content, without the root folder that the ones above
    /// carry.
    /// </summary>
    public const string CGS_QuestsData = "CGS/StaticQuestData";
    public const string CGS_QuestsEditorData = "CGS/EditorQuestData";
    public const string CGS_PrebuiltProgress = "CGS/PrebuiltProgress";
    public const string CGS_PrebuiltLocations = "CGS/PrebuiltLocations";

    // Rows and avatars.
    public const string CollectionRow = "GUI/Collections/CollectionRow";
    public const string CraftRow = "GUI/Craft/CraftRow";
    public const string AvatarsRoot = "Customization/";
    /// <summary>
    /// Lies in AvatarsRoot but spells the folder out, so moving that folder means changing both.
    /// </summary>
    public const string AvatarMaker = "Customization/AvatarMaker";
    public const string iPhoneAvatar = "GUI/MainInterface/defaultAvatar_";
    public const string DefaultAvatars = "GUI/Avatar/avatar";

    // A round.
    public const string HOSoundPreloader = "Audio/HOSoundPreloader";
    /// <summary>
    /// A folder among single objects: a name is added directly, without another slash. The hints
    /// below are complete paths.
    /// </summary>
    public const string GuiHintFolder = "GUI/HO/Hint/GuiHint/";
    public const string HintBeetle = "GUI/HO/Hint/Beetle";
    public const string HintBoomerang = "GUI/HO/Hint/Boomerang";
    public const string HintMagnet = "GUI/HO/Hint/Magnet";
    /// <summary>
    /// What a hint shows is split between two trees: the boomerang is under GUI/HO/Hint, its marker
    /// under Particles/HiddenObject. Moving or renaming a hint can concern both.
    /// </summary>
    public const string HintMagnetTrail = "Particles/HiddenObject/Magnet/Magnet_HO_Trail";
    public const string HintBoomerangMarker = "Particles/HiddenObject/Boomerang/BoomerangMarker";
    public const string HintBulbStartParticles = "Particles/HiddenObject/Bulb/BulbStartParticles";
    public const string HintBulbParticles = "Particles/HiddenObject/Bulb/BulbParticles";
    public const string HintBulbParticlesBoom = "Particles/HiddenObject/Bulb/HOBulbParticlesBoom";
    public const string HintPendant = "GUI/HO/Hint/Pendant";
    public const string HintAreaOnePanel = "GUI/HO/HintAreas/HintAreaOnePanel";
    public const string HintAreaTwoPanel = "GUI/HO/HintAreas/HintAreaTwoPanel";
    public const string MissClick = "GUI/HO/MissClick/Cross";
    public const string HOParticlesRound = "Particles/HiddenObject/HOParticlesRound";
    public const string HOParticlesTail = "Particles/HiddenObject/HOParticlesTailPlum";
    public const string HOParticlesWanderingFog = "Particles/HiddenObject/HOParticlesWanderingFog";
    public const string HOFlyingObject = "GUI/HO/FlyingObject";
    public const string HOFoundPoints = "GUI/HO/FoundPoints";
    public const string HOFoundStroke = "GUI/HO/FoundStroke";
    public const string HONightFlashLightPanel = "GUI/HO/FlashLight/FlashLightPanel";
    public const string HONightFlashSceneHole = "GUI/HO/FlashLight/FlashLightSceneHole";
    public const string HONightFlashSceneArea = "GUI/HO/FlashLight/FlashLightSceneArea";
    public const string HOFlashLight = "GUI/HO/FlashLight/FlashLight";
    public const string DropTemplate = "GUI/Drop/DropTemplate";
    public const string HOPixelization = "GUI/HO/HOPixelization";
    public const string HOPreviewPictures = "GUI/HO/GUI_HO_PreviewPictures/";
    public const string HODiffCameraLeft = "GUI/HO/Diff/CameraLeft";
    public const string HODiffCameraRight = "GUI/HO/Diff/CameraRight";

    // The town and its people.
    public const string HintArrow = "Map/HintArrow";
    public const string LocationMenu = "GUI/Map/LocationMenu";
    public const string ParticlesPentagram = "Particles/Map/PentagramParticles";
    public const string GravePentagram = "Particles/Map/GraveParticles";
    public const string MonsterInfo = "NPCs/MonsterInfo";
    /// <summary>
    /// A bare name without a folder, like Citizen and the makers of pictures below, so it stands at
    /// the top of the content.
    /// </summary>
    public const string MonsterHideEffect = "MonsterHideEffect";
    public const string MonsterArrow = "NPCs/MonsterArrow";
    public const string MonstarAttackTimer = "GUI/Time/MonsterAttackTimer";
    public const string Citizen = "Citizen";
    public const string FriendCitizen = "FriendCitizen";
    public const string FriendCitizenAvatar = "NPCs/FriendCitizenAvatar";
    /// <summary>
    /// These two folders are at the top of the content, not under "NPCs/" like the avatar above.
    /// </summary>
    public const string NPCWindowAnimations = "NPCPreviewAnimation/";
    public const string NPCSceneAnimations = "NPCAnimationInScene/";
    public const string ZeroParticlesSpace = "Particles/ZeroParticlesSpace";

    // Makers of pictures.
    public const string ScreenshotMaker = "ScreenshotMaker";
    public const string AdditionalInfoScreenshotMaker = "AdditionalInfoScreenshotMaker";
    public const string FirstScreenshotMakerForAvatarShop = "FirstScreenshotMakerForAvatarShop";
    /// <summary>
    /// The content's name has no "Second" in it, unlike the constant's; a search for the object by
    /// its own name has to use the value.
    /// </summary>
    public const string SecondScreenshotMakerForAvatarShop = "ScreenshotMakerForAvatarShop";
    public const string FirstScreenshotMakerForHouse = "FirstScreenshotMakerForHouse";
    public const string ScreenshotMakerForHouse = "ScreenshotMakerForHouse";

    // Start and change of levels.
    public const string SplashObject = "Game/Splash";
    public const string StartUpObject = "Game/StartUp";
    public const string LoadingProgress = "GUI/Loading/StandardProgress";
    public const string AssetsIndex = "assetsIndex";

    // Mini-games.
    public const string LayoutsPath = "Layouts/";
    public const string FlasksLayoutsPath = "MiniGames/Flasks/FlasksLayouts/";
    /// <summary>
    /// A folder, to which the name of a dictionary is still to be added; the dictionaries of
    /// players' names below are complete paths.
    /// </summary>
    public const string MGWordsDictionary = "MiniGames/Words/";
    public const string MemoryCardsLayouts = "MiniGames/MemoryCards/";
    public const string PuzzleBackgrounds = "MiniGames/Puzzle/";

    // Names of players, and their chat.
    public const string AdjectivesNamesDictionary = "DisplayNames/adjectives";
    public const string NounsNamesDictionary = "DisplayNames/nouns";
    public const string BlockedNamesDictionary = "DisplayNames/blockedGlobal";
    public const string ChatStickerSkeletons = "ChatStickersSkeletons/";

    // Services.
    public const string UserReportsPoller = "Plugins/UserReportsPoller";
    public const string Analytics = CoreEngineLoadableResources.Analytics;
    public const string CrashReports = "Settings/CrashReports";

    // For tools.
    public const string ExportItemsXML = "Assets/GameContent/Code/Utilities/XMLGenerator/ItemsList";
    /// <summary>
    /// Spelled out from "Assets/" down, so a change of CGS_RootFolder does not reach it.
    /// </summary>
    public const string LoadMainScene = "Scenes/MainScene";
    /// <summary>
    /// The names of these four begin with a verb, but they are only paths; using one loads nothing
    /// by itself.
    /// </summary>
    public const string LoadMap = "Scenes/Map";
    public const string LoadCharCustomization = "Scenes/CharCustomization";
    public const string LoadPromoCodeEditor = "Scenes/PromoCodeEditor";

    /// <summary>None when there is nothing at the path.</summary>
    public static EngineObject? Load(string path) => Load<EngineObject>(path);
    /// <summary>
    /// Adds no log line of its own when the result is null, so the caller has to check it. The
    /// version without a type asks for EngineObject, the base that every T here must have.
    /// </summary>
    public static T? Load<T>(string path) where T : EngineObject => Assets.Load<T>(path);

    /// <summary>Loads something that a round can do without. When it is missing, the log says so and the round goes on.</summary>
    public static SceneObject? LoadEffect(string path)
    {
        // What is returned is the very object that Assets.Load gave, not a copy made for the
        // caller.
        var template = Assets.Load<SceneObject>(path);
        // Null still goes back after the warning, so the caller must test for it before use. For
        // MissClick the line would read "GUI/HO/MissClick/Cross is missing".
        if (template is null) Log.Warn($"{path} is missing");
        return template;
    }
}
